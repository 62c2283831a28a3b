#pragma once

#include "Chat.h"
#include "ChatMessage.h"

/// Chats whose names or messages match a search. Invalid matches are skipped.
struct ChatSearchPage {
    struct Match {
        Chat conversation;
        std::optional<ChatMessage> message;
        qint64 messageCount = 0;
        /// "name" or "message".
        QString matchType;
        bool operator==(const Match&) const = default;
    };

    LenientList<std::vector<Match>> results;
    std::optional<qint64> nextOffset;
    bool operator==(const ChatSearchPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatSearchPage::Match, (), (conversation, message, messageCount, matchType))
BOOST_DESCRIBE_STRUCT(ChatSearchPage, (), (results, nextOffset))

/// Messages that match a search. Invalid matches are skipped.
struct MessageSearchPage {
    struct Match {
        ChatMessage message;
        bool operator==(const Match&) const = default;
    };

    LenientList<std::vector<Match>> results;
    bool hasMore = false;
    bool operator==(const MessageSearchPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(MessageSearchPage::Match, (), (message))
BOOST_DESCRIBE_STRUCT(MessageSearchPage, (), (results, hasMore))
