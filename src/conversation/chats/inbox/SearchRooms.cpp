#include "SearchRooms.h"

#include "ConversationRequests.h"

#include <algorithm>

void SearchRooms::add(const QList<Chat>& rows) {
    for (const auto& row : rows)
        if (row.visible())
            byID.insert_or_assign(row.conversationId, row);
}

void SearchRooms::add(const InboxPage& page) {
    add(page.items);
    // Prevents an endless loop if the service returns the same cursor again.
    more = page.hasMore && page.cursor && page.cursor != cursor;
    cursor = page.cursor;
}

const Chat* SearchRooms::find(const QString& id) const {
    const auto found = byID.find(id);
    return found == byID.end() ? nullptr : &found->second;
}

bool SearchRooms::misses(const QSet<QString>& ids) const {
    return std::ranges::any_of(ids, [this](const QString& id) { return !byID.contains(id); });
}

Task<SearchRooms> SearchRooms::resolve(SearchRooms rooms, QSet<QString> ids, Session session) {
    while (rooms.more && rooms.misses(ids)) {
        rooms.add(co_await session.read<InboxPage>(ConversationRequests::inbox(rooms.cursor)));
        checkCancelled();
    }
    co_return rooms;
}
