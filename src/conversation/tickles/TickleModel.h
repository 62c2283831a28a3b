#pragma once

#include "ChatMessage.h"
#include "Conversation.h"

/// Nudges who wrote a message.
class TickleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)

    // Of the last nudge from here
    DERIVED(QString, name)
    DERIVED(bool, canRecall)

public:
    TickleModel();

    Q_INVOKABLE bool possible() const;
    /// `sent` follows when that has worked.
    Q_INVOKABLE void send();
    Q_INVOKABLE void recall();

Q_SIGNALS:
    void sent();

private:
    void show(const ChatMessage& source, const ChatMessage& tickle);

    /// The message whose sender is being nudged.
    QString source;
    std::optional<ChatMessage> last;
    QPropertyNotifier roomChange;
};
