#pragma once

#include "ChatPart.h"

struct ChatMessage;

/// The people who are typing in the chat.
class Typing : public ChatPart {
public:
    explicit Typing(Conversation& conversation);

    /// When each indicator expires, by user id. In a direct chat, the key is the id of the chat.
    ObservedValue<std::map<QString, QDateTime>> people;

    void set(const QString& user, bool active, const QDateTime& now);
    void clear();
    void expire(const QDateTime& at);

private:
    void received(const ChatMessage& message, const QDateTime& now, bool opening);
    QString keyOf(const QString& user) const;

    /// When each agent last replied, by key. A typing signal that arrives shortly after a reply is outdated.
    std::map<QString, QDateTime> recentVynReplies;
};
