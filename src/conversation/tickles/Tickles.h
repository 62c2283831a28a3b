#pragma once

#include "ChatMessage.h"
#include "ChatPart.h"

/// Nudges people who write in the chat.
class Tickles : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// The person who is nudged by a double click on the sender of this message. Nothing if that isn't
    /// possible.
    std::optional<Person> target(const ChatMessage& message) const;
    /// Nudges the sender of the message. Afterwards, emits `sent` or sets `MessageActions::error`.
    void tickle(const ChatMessage& source);
    /// Recalls a nudge that the user has sent.
    void recall(const ChatMessage& tickle);

Q_SIGNALS:
    void sent(const ChatMessage& source, const ChatMessage& tickle);

private:
    Task<> run(ChatMessage source, Person target);
    /// Returns the nudge as the service has stored it, or nothing if it couldn't be sent.
    Task<std::optional<ChatMessage>> send(Person target);
    std::optional<ChatMessage> found(const QString& requestID, const QString& target) const;

    /// The people who are being nudged, because each of them can only be nudged once at a time.
    QSet<QString> pending;
};
