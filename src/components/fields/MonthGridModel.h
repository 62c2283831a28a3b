#pragma once

#include "Observed.h"
#include "RowModel.h"

#include <QDateTime>

/// A cell in the grid of a month. The cells before the first day are empty.
struct MonthDay {
    int place;
    QString number;
    /// The date for screen readers.
    QString name;
    bool marked;
    bool chosen;
    bool available;

    bool operator==(const MonthDay&) const = default;
};
BOOST_DESCRIBE_STRUCT(MonthDay, (), (place, number, name, marked, chosen, available))
using MonthDays = RowModel<MonthDay, &MonthDay::place>;

/// The days of a month, arranged as in the person's country. Any time stands for its day in the local time
/// zone. This class itself uses the first moment of a day, which isn't midnight if the clocks skip that.
class MonthGridModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QDateTime, month)
    OBSERVED(QDateTime, chosen)
    /// A list of `QDateTime`.
    OBSERVED(QVariantList, marked)
    /// Later days can't be chosen. Null for no limit.
    OBSERVED(QDateTime, last)
    DERIVED(QString, title)
    DERIVED(QStringList, weekdays)
    ROWS(MonthDays, days)
    /// The cell that has the focus, or gets it when the focus enters the grid.
    DERIVED(int, reached)

public:
    explicit MonthGridModel(QObject* parent = nullptr);

    Q_INVOKABLE QDateTime dayAt(int place) const;
    /// Moves the focus by this number of days and months.
    Q_INVOKABLE void moveFocus(int days, int months);
    Q_INVOKABLE void changeMonth(int months);

Q_SIGNALS:
    /// Emitted to show another month, which contains this day.
    void monthWanted(QDateTime day);

private:
    QDate first() const;
    bool isInMonth(const QDate& day) const;
    int emptyPlaces() const;
    std::vector<MonthDay> rows() const;

    /// The day that had the focus last.
    ObservedValue<QDate> visited;
    ObservedValue<std::vector<MonthDay>> shown;
};
