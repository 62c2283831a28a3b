#pragma once

#include "ChatMessage.h"
#include "Conversation.h"

/// Nudges the sender of a message.
class TickleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)

public:
    TickleModel();

    Q_INVOKABLE bool possible() const;
    /// Emits `sent` on success.
    Q_INVOKABLE void send();
    Q_INVOKABLE void recall(const QString& tickle);

Q_SIGNALS:
    /// Emitted when the sender of `message` was nudged. `tickle` is the id of the nudge, or empty if it can't
    /// be recalled.
    void sent(const QString& message, const QString& name, const QString& tickle);

private:
    void show(const ChatMessage& source, const ChatMessage& tickle);

    /// The messages whose senders are being nudged.
    QSet<QString> sources;
    /// The nudges that can be recalled, by their ids. The history doesn't contain them if it couldn't be
    /// loaded.
    QMap<QString, ChatMessage> recallable;
};
