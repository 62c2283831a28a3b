#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// Who is typing in the chat.
class Typing : public ChatPart {
public:
    explicit Typing(Conversation& room);

    /// When each indicator ends, by user; in a direct chat by the chat.
    ObservedValue<std::map<QString, QDateTime>> people;

    void set(const QString& user, bool active, const QDateTime& now);
    void clear();
    void expire(const QDateTime& at);

private:
    void received(const ChatMessage& message, const QDateTime& now, bool opening);
    QString keyOf(const QString& user) const;

    /// When each agent last replied, by key: a typing signal that comes just after is late.
    std::map<QString, QDateTime> recentVynReplies;
};
