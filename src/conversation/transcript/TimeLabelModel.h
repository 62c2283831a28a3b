#pragma once

#include "TranscriptRow.h"

/// The words for a message's time, right for as long as they are shown.
class TimeLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Not its date: a view would hand on the time of day, which is another moment after a journey.
    OBSERVED(TranscriptRow*, row)
    DERIVED(QString, text)
    /// The whole date and time.
    DERIVED(QString, details)

public:
    TimeLabelModel();

private:
    QDateTime date() const { return row.value() ? row->date.value() : QDateTime(); }
};
