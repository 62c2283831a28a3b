#include "ChatHistory.h"
#include "HistoryPassage.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "LocalMessages.h"
#include "RecentChats.h"
#include "SearchResults.h"
#include "SearchScope.h"
#include "Worker.h"

#include <QScopeGuard>
#include <algorithm>

// Results on this computer

/// The results on this computer. `hits` has an entry for each of the `chats`.
struct SearchResults::Found {
    QList<Chat> chats;
    std::vector<std::vector<LocalMessages::Hit>> hits;
};

namespace {

std::optional<qint64> sequence(const std::optional<QString>& cursor) {
    bool isNumber = false;
    const auto number = cursor.value_or(QString()).toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

bool hasHistory(const Conversation& conversation) {
    return !conversation.historySync.initial() || !conversation.history.rows().empty() ||
           conversation.history.loaded().cleared > 0;
}

/// A chat, with its conversation if that is open.
struct Place {
    Chat chat;
    std::shared_ptr<Conversation> conversation;

    std::optional<QString> membership() const {
        const auto held = conversation ? conversation->history.loaded().membership : std::nullopt;
        return held ? held : chat.historyMembershipId;
    }
    qint64 cleared() const {
        return std::max(conversation ? conversation->history.loaded().cleared : 0,
                        chat.historyClearedSeq.value_or(0));
    }
    /// The loaded messages belong to a previous membership in the chat.
    bool isOutdated() const {
        return conversation && chat.historyMembershipId &&
               conversation->history.loaded().changedMembership(chat.historyMembershipId);
    }
    /// What has to be searched on the disk, or nothing if the whole history is loaded.
    std::optional<HistoryIndex::Scope> scope() const {
        HistoryIndex::Scope scope{.membership = membership(), .cleared = cleared()};
        if (!conversation || !hasHistory(*conversation))
            return scope;
        const auto before = sequence(conversation->history.loaded().cursor);
        if (!before)
            return std::nullopt;
        scope.before = *before;
        for (const auto& passage : conversation->history.openPassages())
            for (const auto& message : passage->rows())
                scope.excluded.insert(message->messageId);
        return scope;
    }
    LocalMessages messages(std::vector<HistoryIndex::Match> indexed) const {
        LocalMessages messages{.conversation = chat.conversationId,
                               .indexed = std::move(indexed),
                               .membership = membership(),
                               .cleared = cleared()};
        if (conversation) {
            messages.before = sequence(conversation->history.loaded().cursor);
            if (hasHistory(*conversation))
                messages.loaded = conversation->history.loadedRows();
        }
        return messages;
    }
};

std::vector<Place> places(const SearchScope& scope) {
    std::vector<Place> places;
    if (const auto& conversation = scope.conversation()) {
        if (!conversation->accessDenied)
            places.push_back({conversation->chat, conversation});
        return places;
    }
    const auto open = scope.store().openConversations();
    for (const auto& chat : scope.store().inbox.chats.value()) {
        const auto found = open.find(chat.conversationId);
        const auto conversation = found == open.end() ? nullptr : found->second;
        if (chat.visible() && !(conversation && conversation->accessDenied))
            places.push_back({chat, conversation});
    }
    return places;
}

} // namespace

Task<> SearchResults::local(HistoryQuery query, SearchScope scope) {
    const auto isWanted = [&] { return !receivedPage && scope.session().token(); };
    if (query.term().isEmpty() || !isWanted())
        co_return;
    const auto chats = places(scope);
    cachedNames = {};
    std::map<QString, HistoryIndex::Scope> indexed;
    for (const auto& place : chats) {
        if (!scope.conversation())
            conversations.add({place.chat});
        if (query.titleMatch(place.chat))
            cachedNames.push_back({.conversation = place.chat, .matchType = "name"});
        if (auto wanted = place.scope())
            indexed.emplace(place.chat.conversationId, std::move(*wanted));
    }
    matches = Messages();
    overview = cachedNames;

    HistoryIndex::Matches stored;
    if (const auto recent = RecentChats::of(scope.session()))
        stored = co_await recent->matches(query.words(), std::move(indexed), query.kind, query.filters);
    if (!isWanted())
        co_return;
    Found found;
    std::vector<LocalMessages> messages;
    for (const auto& place : chats) {
        const auto onDisk = stored.find(place.chat.conversationId);
        if (place.isOutdated() || (!place.conversation && onDisk == stored.end()))
            continue;
        found.chats.push_back(place.chat);
        messages.push_back(place.messages(onDisk == stored.end() ? std::vector<HistoryIndex::Match>()
                                                                 : std::move(onDisk->second)));
    }
    const auto cancelled = std::make_shared<std::atomic<bool>>(false);
    const auto ended = qScopeGuard([cancelled] { *cancelled = true; });
    found.hits = co_await inBackground([query, cancelled, messages = std::move(messages)] {
        std::vector<std::vector<LocalMessages::Hit>> hits;
        for (const auto& chat : messages)
            hits.push_back(chat.find(query, *cancelled));
        return hits;
    });
    if (isWanted())
        showLocal(found, scope);
}

void SearchResults::showLocal(const Found& found, const SearchScope& scope) {
    auto chats = overview.value();
    QHash<QString, size_t> named;
    for (const auto& match : chats)
        named.insert(match.conversation.conversationId, size_t(named.size()));
    std::vector<LocalMessages::Hit> all;
    for (qsizetype index = 0; index < found.chats.size(); ++index) {
        const auto& chat = found.chats[index];
        const auto& hits = found.hits[size_t(index)];
        const auto conversation = scope.store().retainedConversation(chat.conversationId);
        if (hits.empty() || (conversation && conversation->accessDenied))
            continue;
        all.insert(all.end(), hits.begin(), hits.end());
        const auto name = named.constFind(chat.conversationId);
        const bool byName = name != named.cend();
        ChatSearchPage::Match match{.conversation = chat,
                                    .message = *hits.front().message,
                                    .messageCount = qint64(hits.size()),
                                    .matchType = byName ? "name" : "message"};
        if (byName)
            chats[*name] = std::move(match);
        else
            chats.push_back(std::move(match));
    }
    if (!scope.conversation())
        std::ranges::stable_sort(all, std::greater(), &LocalMessages::Hit::time);
    Messages messages;
    std::ranges::transform(all, std::back_inserter(messages), &LocalMessages::Hit::message);
    overview = std::move(chats);
    matches = std::move(messages);
}
