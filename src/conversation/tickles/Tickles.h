#pragma once

#include "ChatMessage.h"
#include "ChatPart.h"

/// Nudges to those who write in the chat.
class Tickles : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Who is nudged when somebody clicks the sender of this message twice; none when that can't be.
    std::optional<Person> target(const ChatMessage& message) const;
    /// Nudges the sender of the message. `sent` follows, or `MessageActions::error`.
    void tickle(const ChatMessage& source);
    /// Takes a nudge of the user's own back.
    void recall(const ChatMessage& tickle);

Q_SIGNALS:
    void sent(const ChatMessage& source, const ChatMessage& tickle);

private:
    Task<> run(ChatMessage source, Person target);
    /// The nudge as the service has stored it; none when it has not come to that.
    Task<std::optional<ChatMessage>> send(Person target);
    std::optional<ChatMessage> found(const QString& requestID, const QString& target) const;

    /// One at a time for each of them.
    QSet<QString> pending;
};
