#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"

/// The first replies to a message, as the service returns them.
struct MessageReplies {
    std::vector<ChatMessage> replies;
    bool hasMore = false;

    /// Returns the replies that belong to the message, without duplicates, in the order in which they were
    /// written.
    std::vector<ChatMessage> to(const ChatMessage& parent) const;
};
BOOST_DESCRIBE_STRUCT(MessageReplies, (), (replies, hasMore))

/// Loads the replies to messages of the chat. They aren't cached.
class ReplyThreads : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// Returns the message if its replies can be shown.
    std::optional<SharedMessage> parent(const QString& id) const;
    Task<MessageReplies> replies(ChatMessage parent);
};
