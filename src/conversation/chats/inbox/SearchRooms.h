#pragma once

#include "Chat.h"
#include "Session.h"

#include <QSet>

/// The inbox rows that a search needs to name what it has found. They are read page by page until the wanted
/// ones are known.
class SearchRooms {
public:
    /// Those that the inbox shows.
    void add(const QList<Chat>& rows);
    /// Null for one that is not known.
    const Chat* find(const QString& id) const;

    /// These rows with what is still missing, as far as the inbox has it.
    static Task<SearchRooms> resolve(SearchRooms rooms, QSet<QString> ids, Session session);

private:
    bool misses(const QSet<QString>& ids) const;
    void add(const InboxPage& page);

    std::map<QString, Chat> byID;
    /// Where the next page begins.
    std::optional<QString> cursor;
    bool more = true;
};
