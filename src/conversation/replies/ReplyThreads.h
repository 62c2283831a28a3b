#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"

/// The first answers to a message, as the service gives them.
struct MessageReplies {
    std::vector<ChatMessage> replies;
    bool hasMore = false;

    /// Only those that belong to the message, each once, in the order in which they were written.
    std::vector<ChatMessage> to(const ChatMessage& parent) const;
};
BOOST_DESCRIBE_STRUCT(MessageReplies, (), (replies, hasMore))

/// The answers to single messages of the chat. Nothing is kept of them.
class ReplyThreads : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// The message, when its answers can be shown.
    std::optional<SharedMessage> parent(const QString& id) const;
    Task<MessageReplies> replies(ChatMessage parent);
};
