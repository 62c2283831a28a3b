#include "InboxLookup.h"

#include "ConversationRequests.h"
#include "NetworkError.h"

Task<QList<Chat>> lookupInboxRows(Session session, QSet<QString> ids) {
    QList<Chat> rows;
    if (!session.token())
        co_return rows;
    std::optional<QString> cursor;
    QSet<QString> seen;
    while (!ids.isEmpty()) {
        const auto page = co_await session.read<InboxPage>(ConversationRequests::inbox(cursor));
        checkCancelled();
        if (!session.token())
            throw Interrupted();
        for (const auto& row : page.items)
            if (ids.remove(row.conversationId))
                rows.push_back(row);
        if (ids.isEmpty() || !page.hasMore || !page.cursor)
            break;
        cursor = page.cursor;
        if (seen.contains(*cursor))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        seen.insert(*cursor);
    }
    co_return rows;
}
