#pragma once

#include "TranscriptRow.h"

/// What a message row says.
class MessageBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    DERIVED(QString, author)
    DERIVED(QString, text)

public:
    MessageBubbleModel();
};
