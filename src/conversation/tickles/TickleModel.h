#pragma once

#include "ChatMessage.h"
#include "Conversation.h"

/// Nudges who wrote a message.
class TickleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)

public:
    TickleModel();

    Q_INVOKABLE bool possible() const;
    /// `sent` follows when that has worked.
    Q_INVOKABLE void send();
    Q_INVOKABLE void recall(const QString& tickle);

Q_SIGNALS:
    /// Whoever wrote that message was nudged. `tickle` is the nudge, empty when it can't be recalled.
    void sent(const QString& message, const QString& name, const QString& tickle);

private:
    void show(const ChatMessage& source, const ChatMessage& tickle);

    /// The messages whose senders are being nudged.
    QSet<QString> sources;
    /// Nudges that can be taken back, by their ids. The history may lack them when it could not be loaded.
    QMap<QString, ChatMessage> recallable;
    QPropertyNotifier roomChange;
};
