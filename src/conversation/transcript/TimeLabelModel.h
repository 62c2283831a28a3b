#pragma once

#include "TranscriptRow.h"

/// The text for a message's time. It is updated when the day or the time zone changes.
class TimeLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Not the row's date, because QML passes that on as local time, which is wrong after a change of the
    /// time zone.
    OBSERVED(TranscriptRow*, row)
    DERIVED(QString, text)
    /// The whole date and time.
    DERIVED(QString, details)

public:
    TimeLabelModel();

private:
    QDateTime date() const { return row.value() ? row->date.value() : QDateTime(); }
};
