#pragma once

#include "HistoryPage.h"
#include "SearchPages.h"

class SearchRooms;

/// A row of what a search has found: a chat by its name, or a message.
struct SearchHit {
    QString id;
    /// The heading that it stands under; empty for none.
    QString section;
    Chat chat;
    /// Empty for a chat.
    QString message;
    QString title;
    /// When it was said, or how many there are in the chat.
    QString note;
    /// Where the title doesn't tell it.
    QString author;
    QString preview;

    /// As a screen reader says it.
    QString summary;

    bool operator==(const SearchHit&) const = default;

    static std::vector<SearchHit> ofChats(const std::vector<ChatSearchPage::Match>& matches);
    /// Without their chats where `rooms` doesn't know them.
    static std::vector<SearchHit> ofMessages(const std::vector<SharedMessage>& messages,
                                             const SearchRooms& rooms);
};
BOOST_DESCRIBE_STRUCT(SearchHit, (), (id, section, chat, message, title, note, author, preview, summary))
