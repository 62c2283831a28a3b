#pragma once

#include "AsyncMutex.h"
#include "ChatPart.h"
#include "UnconfirmedAction.h"

#include <QPointer>

/// The actions for the messages of a chat.
class MessageActions : public ChatPart {
    Q_OBJECT
public:
    explicit MessageActions(Conversation& conversation);

    /// Returns false on failure and sets `error`.
    Task<bool> perform(MessageAction action, ChatMessage message);
    /// Same as `perform`, without waiting for the result.
    void begin(const MessageAction& action, const ChatMessage& message);
    /// Adds a reaction, or removes it if the user has already reacted with this emoji.
    void react(const QString& emoji, const ChatMessage& message);

    /// The message of the last error until the person has dismissed it, or empty.
    ObservedValue<QString> error;
    /// The page that shows `error`, if any. Without one, the error is shown as a notice in the window in use.
    QPointer<const QObject> page;

private:
    void reportError();
    Task<> forward(UnconfirmedAction asked, APIRequest request);
    Task<> toggle(QString emoji, ChatMessage message);

    /// The last forward, as long as it is unknown whether the service has carried it out.
    std::optional<UnconfirmedAction> unconfirmedForward;
    /// Reactions run one at a time, because only the response shows whether the next click still has to
    /// change something.
    AsyncMutex reacting;
};
