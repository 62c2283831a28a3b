#pragma once

#include "Observed.h"
#include "RowModel.h"

#include <QDateTime>

/// A part of a date or time: a field that can be edited, or the characters between two fields.
struct DatePart {
    int place;
    QString text;
    /// The name of the field, or empty for the characters between two fields.
    QString name;

    bool operator==(const DatePart&) const = default;
};
BOOST_DESCRIBE_STRUCT(DatePart, (), (place, text, name))
using DateParts = RowModel<DatePart, &DatePart::place>;

/// Edits a date, a time or both field by field, in the order of the person's country. It doesn't change
/// `moment` itself, but emits `edited` with the new value.
class DateFieldModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QDateTime, moment)
    OBSERVED(bool, showsDate)
    OBSERVED(bool, showsTime)
    /// Doesn't convert the value to the local time zone.
    OBSERVED(bool, utc)
    ROWS(DateParts, parts)
    /// The place of the field that is being edited.
    DERIVED(int, current)
    /// The start of the shown day, for the calendar.
    DERIVED(QDateTime, day)
    DERIVED(QString, text)
    /// Digits have been typed that `edited` hasn't reported yet, because others may follow.
    DERIVED(bool, composing)

public:
    explicit DateFieldModel(QObject* parent = nullptr);

    Q_INVOKABLE void select(int place);
    /// Selects the next field (1) or the previous one (-1). Returns false if there is none.
    Q_INVOKABLE bool move(int step);
    /// Changes the current field by 1 or -1. After the last value comes the first one.
    Q_INVOKABLE void step(int by);
    /// Handles a digit, or the first letter of a name such as that of a month. Returns false for other keys.
    Q_INVOKABLE bool type(const QString& key);
    /// Applies the digits that have been typed, if they are valid for the field.
    Q_INVOKABLE void finish();
    Q_INVOKABLE void setDay(const QDateTime& day);

Q_SIGNALS:
    void edited(QDateTime value);

private:
    /// A part of the format: a field as in a Unicode date pattern, or the characters between two fields.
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
    void emitEdited(const QDateTime& wanted);

    ObservedValue<std::vector<Part>> order;
    ObservedValue<QString> typed;
    ObservedValue<std::vector<DatePart>> shown;
    /// The day that the person has chosen, to return to it after a month that is too short for it.
    int wantedDay = 0;
};

/// Returns the moment of this date and time. If the clocks skip it, returns the next one that exists.
QDateTime momentOf(const QDate& date, const QTime& time, Qt::TimeSpec spec = Qt::LocalTime);
