#include "SearchResults.h"

#include "APIRequest.h"
#include "Clock.h"
#include "Inbox.h"
#include "LostReply.h"
#include "SearchScope.h"
#include "SearchText.h"

#include <QCoreApplication>
#include <algorithm>

// Results of the service

namespace {

/// How long the text must not change before it is sent to the service.
constexpr auto typingPause = 220ms;

} // namespace

Task<> SearchResults::request(bool first, Session session, Task<> fetch) {
    loading = true;
    error = QString();
    try {
        if (first)
            co_await sleepFor(typingPause);
        co_await std::move(fetch);
        receivedPage = true;
    } catch (const Cancelled&) {
        loading = false;
        throw;
    } catch (const std::exception& failure) {
        const bool offline = isOutage(failure);
        if (!offline || !session.token()) {
            receivedPage = true;
            matches = Messages();
            overview = Chats();
            // Otherwise, the next page would be taken for the complete result.
            more = std::nullopt;
            before = std::nullopt;
        }
        error = offline ? QCoreApplication::translate("SearchResults", "Offline") : describe(failure);
    }
    loading = false;
}

Task<> SearchResults::loadOverview(QString text, Session session) {
    co_await request(!more.value(), session, fetchOverview(text, session));
}

Task<> SearchResults::fetchOverview(QString text, Session session) {
    const auto offset = more.value().value_or(0);
    const auto page = co_await session.read<ChatSearchPage>(
        APIRequest("/conversations/search", HTTPMethod::get,
                   Parameters{{"q", text}, {"limit", "50"}, {"offset", QString::number(offset)}}));
    checkCancelled();
    auto chats = offset == 0 ? Chats() : overview.value();
    QSet<QString> seen;
    for (const auto& match : chats)
        seen.insert(match.conversation.conversationId);
    const auto add = [&](const Chats& found) {
        for (const auto& match : found) {
            const auto& chat = match.conversation;
            if (chat.visible() && !seen.contains(chat.conversationId)) {
                seen.insert(chat.conversationId);
                chats.push_back(match);
            }
        }
    };
    add(page.results);
    if (!page.nextOffset)
        add(cachedNames);
    overview = std::move(chats);
    more = page.nextOffset;
}

Task<> SearchResults::loadMessages(HistoryQuery query, SearchScope scope) {
    if (query.term().isEmpty()) {
        loading = false;
        co_return;
    }
    co_await request(!before.value(), scope.session(), fetchMessages(query, scope));
}

Task<> SearchResults::fetchMessages(HistoryQuery query, SearchScope scope) {
    const auto cursor = before.value();
    const auto page =
        co_await scope.session().read<MessageSearchPage>(*query.request(scope.conversationID(), cursor));
    auto found = cursor ? matches.value() : Messages();
    QSet<QString> seen;
    for (const auto& message : found)
        seen.insert(message->messageId);
    Messages hits;
    QSet<QString> chats;
    for (const auto& [message] : page.results) {
        if ((scope.conversation() && message.conversationId != scope.conversationID()) ||
            !searchable(message) || !query.filters.includes(message) || seen.contains(message.messageId))
            continue;
        seen.insert(message.messageId);
        chats.insert(message.conversationId);
        hits.push_back(message);
    }
    auto known = conversations;
    if (!scope.conversation()) {
        known.add(scope.store().inbox.chats.value());
        known = co_await SearchedChats::resolve(known, chats, scope.session());
        std::erase_if(hits, [&](const SharedMessage& hit) { return !known.find(hit->conversationId); });
    }
    checkCancelled();
    conversations = std::move(known);
    found.insert(found.end(), hits.begin(), hits.end());
    matches = std::move(found);
    const auto last = page.results.empty() ? std::nullopt : page.results.back().message.createdAt;
    before = page.hasMore && last != cursor ? last : std::nullopt;
}
