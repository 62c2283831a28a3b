#pragma once

#include "Chat.h"
#include "ChatMessage.h"

/// Chats that match a search, by their names or by messages in them. One that cannot be read is left out.
struct ChatSearchPage {
    struct Match {
        Chat conversation;
        std::optional<ChatMessage> message;
        qint64 messageCount = 0;
        /// "name" or "message".
        QString matchType;
        bool operator==(const Match&) const = default;
    };

    Lenient<std::vector<Match>> results;
    std::optional<qint64> nextOffset;
    bool operator==(const ChatSearchPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatSearchPage::Match, (), (conversation, message, messageCount, matchType))
BOOST_DESCRIBE_STRUCT(ChatSearchPage, (), (results, nextOffset))

/// Messages that match a search. One that cannot be read is left out.
struct MessageSearchPage {
    struct Match {
        ChatMessage message;
        bool operator==(const Match&) const = default;
    };

    Lenient<std::vector<Match>> results;
    bool hasMore = false;
    bool operator==(const MessageSearchPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(MessageSearchPage::Match, (), (message))
BOOST_DESCRIBE_STRUCT(MessageSearchPage, (), (results, hasMore))
