#pragma once

#include "Observed.h"
#include "RowModel.h"

#include <QDateTime>

/// A part of a date or time as it is written: a field that can be changed, or the signs between two.
struct DatePart {
    int place;
    QString text;
    /// What the field is called; empty for signs.
    QString name;

    bool operator==(const DatePart&) const = default;
};
BOOST_DESCRIBE_STRUCT(DatePart, (), (place, text, name))
using DateParts = RowModel<DatePart, &DatePart::place>;

/// A date, a time or both, changed field by field in the order of the person's country. It shows `moment` as
/// it is given, and tells in `edited` what the person wants instead.
class DateFieldModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QDateTime, moment)
    OBSERVED(bool, showsDate)
    OBSERVED(bool, showsTime)
    /// For times that belong to no place.
    OBSERVED(bool, utc)
    ROWS(DateParts, parts)
    /// The place of the field that the keys change.
    DERIVED(int, current)
    /// The shown day, as the calendar takes it.
    DERIVED(QDateTime, day)
    DERIVED(QString, text)
    /// A field has been typed in part.
    DERIVED(bool, composing)

public:
    explicit DateFieldModel(QObject* parent = nullptr);

    Q_INVOKABLE void select(int place);
    /// To the next field or the one before; false at the end.
    Q_INVOKABLE bool move(int step);
    /// Changes the current field by 1 or -1, from the last back to the first.
    Q_INVOKABLE void step(int by);
    /// A digit, or the first letter of a name. False for anything else.
    Q_INVOKABLE bool type(const QString& key);
    /// Takes what has been typed of a field, as far as it is one.
    Q_INVOKABLE void finish();
    Q_INVOKABLE void setDay(const QDateTime& day);

Q_SIGNALS:
    void edited(QDateTime value);

private:
    /// What one part shows: a field by its letters in a Unicode pattern, or signs.
    struct Part {
        char field = 0;
        QString pattern;

        bool operator==(const Part&) const = default;
    };

    std::vector<Part> layout() const;
    std::vector<DatePart> rows() const;
    QDateTime shownTime() const;
    char field() const;
    /// The value with another number in the current field.
    QDateTime with(int number);
    void want(const QDateTime& wanted);

    ObservedValue<std::vector<Part>> order;
    ObservedValue<QString> typed;
    ObservedValue<std::vector<DatePart>> shown;
    QPropertyNotifier change;
    /// The person's day of the month, which a shorter month has not.
    int wantedDay = 0;
};

/// That time on that day. Where the clocks skip it, the next time there is.
QDateTime momentOf(const QDate& date, const QTime& time, Qt::TimeSpec spec = Qt::LocalTime);
