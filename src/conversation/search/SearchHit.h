#pragma once

#include "HistoryPage.h"
#include "SearchPages.h"

class SearchedChats;

/// A search result: a chat that was found by its name, or a message.
struct SearchHit {
    QString id;
    /// The heading above the result, or empty.
    QString section;
    Chat chat;
    /// The id of the message, or empty for a chat.
    QString message;
    QString title;
    /// The time of the message, or the number of messages that were found in the chat.
    QString note;
    /// Empty if the title already names the author.
    QString author;
    QString preview;

    /// The text for screen readers.
    QString summary;

    bool operator==(const SearchHit&) const = default;

    static std::vector<SearchHit> ofChats(const std::vector<ChatSearchPage::Match>& matches);
    /// Chats that `conversations` doesn't contain are left empty.
    static std::vector<SearchHit> ofMessages(const std::vector<SharedMessage>& messages,
                                             const SearchedChats& conversations);
};
BOOST_DESCRIBE_STRUCT(SearchHit, (), (id, section, chat, message, title, note, author, preview, summary))
