#pragma once

#include "AskedAction.h"
#include "ChatPart.h"
#include "Gate.h"

#include <QPointer>

/// What the user does with messages of the chat.
class MessageActions : public ChatPart {
    Q_OBJECT
public:
    explicit MessageActions(Conversation& room);

    /// False when it has not worked: see `error`.
    Task<bool> perform(MessageAction action, ChatMessage message);
    /// The same, for those who don't wait for it.
    void begin(const MessageAction& action, const ChatMessage& message);
    /// Takes the reaction back when the user has reacted so already.
    void react(const QString& emoji, const ChatMessage& message);

    /// Why the last one did not work, until the person has been told; empty for no reason.
    ObservedValue<QString> error;
    /// A page of the chat that tells it itself, as long as it is there.
    QPointer<const QObject> page;

private:
    void tell();
    Task<> forward(AskedAction asked, APIRequest request);
    Task<> toggle(QString emoji, ChatMessage message);

    /// The last forward, as long as nobody knows what came of it.
    std::optional<AskedAction> unsettled;
    /// Whether a click still has something to do is known only when the one before has been answered.
    Gate reacting;
    QPropertyNotifier failing;
};
