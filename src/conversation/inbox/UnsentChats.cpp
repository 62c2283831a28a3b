#include "UnsentChats.h"

#include "ChatStore.h"
#include "Defaults.h"
#include "InboxLookup.h"

#include <algorithm>

std::optional<QString> UnsentChats::draftPreview(const QString& account, const QString& chat) {
    const auto draft = Defaults::standard().value<Draft>(Conversation::draftKey(account, chat));
    return draft ? draft->preview() : std::nullopt;
}

std::vector<Chat> UnsentChats::rows(std::vector<Chat> rows, const std::vector<Chat>& older,
                                    const ChatStore& store) {
    const auto open = store.unsentCandidates();
    rows.insert(rows.end(), older.begin(), older.end());
    rows.insert(rows.end(), open.begin(), open.end());

    QSet<QString> seen;
    std::vector<Chat> failed;
    std::vector<Chat> drafts;
    for (const auto& row : rows) {
        const auto& id = row.conversationId;
        if (seen.contains(id))
            continue;
        seen.insert(id);
        const auto chat = store.retainedRoom(id);
        if (chat && chat->accessDenied)
            continue;
        if (store.hasFailedSend(id))
            failed.push_back(row);
        else if (chat ? chat->saved().preview() : draftPreview(store.session.account.id, id))
            drafts.push_back(row);
    }
    std::ranges::copy(drafts, std::back_inserter(failed));
    return failed;
}

Task<std::vector<Chat>> UnsentChats::older(const ChatStore& store) {
    const auto prefix = Conversation::draftKey(store.session.account.id, {});
    QSet<QString> ids;
    for (auto key : Defaults::standard().keys(prefix)) {
        key.remove(0, prefix.size());
        if (key.endsWith(u".outbox"))
            key.chop(7);
        ids.insert(key);
    }
    for (const auto& row : store.chats.value())
        ids.remove(row.conversationId);
    return lookupInboxRows(store.session, ids);
}
