#include "SearchedChats.h"

#include "ConversationRequests.h"

#include <algorithm>

void SearchedChats::add(const QList<Chat>& rows) {
    for (const auto& row : rows)
        if (row.visible())
            byID.insert_or_assign(row.conversationId, row);
}

void SearchedChats::add(const InboxPage& page) {
    add(page.items);
    // Prevents an endless loop if the service returns the same cursor again.
    more = page.hasMore && page.cursor && page.cursor != cursor;
    cursor = page.cursor;
}

const Chat* SearchedChats::find(const QString& id) const {
    const auto found = byID.find(id);
    return found == byID.end() ? nullptr : &found->second;
}

bool SearchedChats::isMissingAny(const QSet<QString>& ids) const {
    return std::ranges::any_of(ids, [this](const QString& id) { return !byID.contains(id); });
}

Task<SearchedChats> SearchedChats::resolve(SearchedChats conversations, QSet<QString> ids, Session session) {
    while (conversations.more && conversations.isMissingAny(ids)) {
        conversations.add(
            co_await session.read<InboxPage>(ConversationRequests::inbox(conversations.cursor)));
        checkCancelled();
    }
    co_return conversations;
}
