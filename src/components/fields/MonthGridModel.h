#pragma once

#include "Observed.h"
#include "RowModel.h"

#include <QDateTime>

/// One place in the grid of a month. Those before the first day are empty.
struct MonthDay {
    int place;
    QString number;
    /// As a screen reader says it.
    QString name;
    bool marked;
    bool chosen;
    bool available;

    bool operator==(const MonthDay&) const = default;
};
BOOST_DESCRIBE_STRUCT(MonthDay, (), (place, number, name, marked, chosen, available))
using MonthDays = RowModel<MonthDay, &MonthDay::place>;

/// The days of a month as the person's country writes them down. Any moment stands for its day where the
/// person is; what it gives is the day's first, which is not midnight where the clocks skip that.
class MonthGridModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QDateTime, month)
    OBSERVED(QDateTime, chosen)
    /// QDateTime
    OBSERVED(QVariantList, marked)
    /// Later days can't be chosen; null for no end.
    OBSERVED(QDateTime, last)
    DERIVED(QString, title)
    DERIVED(QStringList, weekdays)
    ROWS(MonthDays, days)
    /// Where the keyboard is or comes in.
    DERIVED(int, reached)

public:
    explicit MonthGridModel(QObject* parent = nullptr);

    Q_INVOKABLE QDateTime dayAt(int place) const;
    /// Takes the keyboard to another day.
    Q_INVOKABLE void go(int days, int months);
    Q_INVOKABLE void turn(int months);

Q_SIGNALS:
    /// Another month is to be shown, the one of that day.
    void monthWanted(QDateTime day);

private:
    QDate first() const;
    bool holds(const QDate& day) const;
    int emptyPlaces() const;
    std::vector<MonthDay> rows() const;

    /// Where the keyboard went last.
    ObservedValue<QDate> visited;
    ObservedValue<std::vector<MonthDay>> shown;
    QPropertyNotifier change;
};
