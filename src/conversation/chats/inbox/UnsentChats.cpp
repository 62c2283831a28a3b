#include "UnsentChats.h"

#include "ChatDraft.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "KeyValueStore.h"
#include "Outbox.h"

#include <algorithm>

namespace {

/// The key of an outbox is the key of the chat's draft with this suffix.
constexpr QStringView outboxEnd = u".outbox";

/// Returns the row for a chat that the service doesn't list any more, for example a disbanded group. Its
/// draft can still be read. Returns nothing if it has no text.
std::optional<Chat> lostChat(const QString& account, const QString& id) {
    const auto draft = KeyValueStore::standard().value<Draft>(ChatDraft::key(account, id));
    if (!draft || draft->text.trimmed().isEmpty())
        return std::nullopt;
    return Chat{.conversationId = id, .type = "group", .title = draft->chatTitle.value_or(QString())};
}

} // namespace

bool UnsentChats::hasFailedSend(const ChatStore& store, const QString& id) {
    if (const auto chat = store.retainedConversation(id))
        return !chat->accessDenied && chat->outbox.failedSend();
    return KeyValueStore::standard().data(Outbox::key(store.session.account.id, id)).has_value();
}

std::optional<QString> UnsentChats::failedPreview(const ChatStore& store, const QString& id) {
    if (const auto chat = store.retainedConversation(id)) {
        const auto* const failed = chat->accessDenied ? nullptr : chat->outbox.failedSend();
        return failed ? std::optional(failed->preview()) : std::nullopt;
    }
    QJsonArray unreadable;
    const auto sends = Outbox::stored(store.session.account.id, id, unreadable);
    return sends.empty() ? std::nullopt : std::optional(sends.front().preview());
}

std::optional<QString> UnsentChats::draftPreview(const QString& account, const QString& chat) {
    const auto draft = KeyValueStore::standard().value<Draft>(ChatDraft::key(account, chat));
    return draft ? draft->preview() : std::nullopt;
}

QList<Chat> UnsentChats::rows(QList<Chat> rows, const QList<Chat>& older, const ChatStore& store,
                              const QStringList& staying) {
    rows += older;
    for (const auto& chat : store.loadedChats())
        if (chat->chat.value().visible())
            rows.push_back(chat->chat);

    QSet<QString> seen;
    QList<Chat> failed;
    QList<Chat> drafts;
    for (const auto& row : rows) {
        const auto& id = row.conversationId;
        if (seen.contains(id))
            continue;
        seen.insert(id);
        const auto chat = store.retainedConversation(id);
        if (hasFailedSend(store, id))
            failed.push_back(row);
        else if (staying.contains(id) ||
                 (chat ? chat->draft.saved().preview() : draftPreview(store.session.account.id, id)))
            drafts.push_back(row);
    }
    std::ranges::copy(drafts, std::back_inserter(failed));
    return failed;
}

Task<QList<Chat>> UnsentChats::queued(Session session) {
    const auto prefix = ChatDraft::key(session.account.id, {});
    QList<Chat> rows;
    QSet<QString> further;
    for (const auto& key : KeyValueStore::standard().keys(prefix)) {
        if (!key.endsWith(outboxEnd))
            continue;
        const auto id = key.sliced(prefix.size()).chopped(outboxEnd.size());
        if (const auto row = session.get<Inbox>().row(id))
            rows.push_back(*row);
        else
            further.insert(id);
    }
    std::ranges::move(co_await lookupInboxRows(session, further), std::back_inserter(rows));
    co_return rows;
}

Task<QList<Chat>> UnsentChats::older(Session session) {
    const auto prefix = ChatDraft::key(session.account.id, {});
    QSet<QString> ids;
    for (auto key : KeyValueStore::standard().keys(prefix)) {
        key.remove(0, prefix.size());
        if (key.endsWith(outboxEnd))
            key.chop(outboxEnd.size());
        ids.insert(key);
    }
    for (const auto& row : session.get<Inbox>().chats.value())
        ids.remove(row.conversationId);
    auto rows = co_await lookupInboxRows(session, ids);
    for (const auto& row : rows)
        ids.remove(row.conversationId);
    for (const auto& id : ids)
        if (const auto lost = lostChat(session.account.id, id))
            rows.push_back(*lost);
    co_return rows;
}
