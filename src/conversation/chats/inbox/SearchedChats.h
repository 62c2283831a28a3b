#pragma once

#include "Chat.h"
#include "Session.h"

#include <QSet>

/// Inbox rows with the names of the chats that a search has found. Pages are loaded until all required rows
/// are known.
class SearchedChats {
public:
    /// Adds the rows that the inbox has loaded.
    void add(const QList<Chat>& rows);
    /// Returns null if the chat isn't known.
    const Chat* find(const QString& id) const;

    /// Adds the missing rows, as far as they are part of the inbox.
    static Task<SearchedChats> resolve(SearchedChats conversations, QSet<QString> ids, Session session);

private:
    bool isMissingAny(const QSet<QString>& ids) const;
    void add(const InboxPage& page);

    std::map<QString, Chat> byID;
    /// The cursor of the next page.
    std::optional<QString> cursor;
    bool more = true;
};
