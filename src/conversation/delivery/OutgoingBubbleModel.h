#pragma once

#include "TranscriptRow.h"

/// A queued send, as its row shows it.
class OutgoingBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    DERIVED(QString, text)
    DERIVED(QString, error)

public:
    OutgoingBubbleModel();
};
