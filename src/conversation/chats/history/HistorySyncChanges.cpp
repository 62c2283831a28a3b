#include "APIRequest.h"
#include "ChatDetails.h"
#include "ChatHistoryNotifier.h"
#include "ConversationRequests.h"
#include "HistorySync.h"
#include "NetworkError.h"
#include "StoredHistory.h"

#include <algorithm>

// Handles changes of the whole history: new pages, clearing, and a new membership.

namespace {

std::optional<QString> lastID(const History& history) {
    return history.messages.empty() ? std::nullopt : std::optional(history.messages.back()->messageId);
}

} // namespace

void HistorySync::merge(const HistoryPage& page, bool older, const QDateTime& now) {
    stored.endRestoring();
    Q_EMIT room.session.get<ChatHistoryNotifier>().pageReceived(room.id(), page, older);
    auto& history = room.history;
    auto merged = history.loaded();
    merged.apply(page, room.id(), older);

    // Changes that arrived during the request are newer than the page.
    for (auto& message : merged.messages)
        if (const auto change = changesDuringLoad.find(message->messageId);
            change != changesDuringLoad.end() && change->second)
            message = *change->second;
    std::erase_if(merged.messages, [&](const SharedMessage& message) {
        const auto change = changesDuringLoad.find(message->messageId);
        return change != changesDuringLoad.end() && !change->second;
    });

    const auto& row = room.chat.value();
    if (row.historyClearedSeq.value_or(0) > merged.cleared &&
        (!row.historyMembershipId || row.historyMembershipId == page.historyMembershipId))
        merged.apply(merged.clearPage(*row.historyClearedSeq), room.id(), true);

    if (merged == history.loaded())
        return;
    // A message that is missing in the page may have been deleted. Remove its quoted copy, too.
    auto quotes = history.quoted.value();
    std::erase_if(quotes, [&](const auto& quote) { return history.loaded().message(quote.first); });
    history.quoted = quotes;
    Q_EMIT history.merging(merged);
    if (!older && lastID(merged) != lastID(history.loaded())) {
        const auto newest =
            history.loaded().messages.empty() ? 0 : history.loaded().messages.back()->sequenceId;
        for (const auto& message : merged.messages)
            if (message->sequenceId > newest)
                Q_EMIT history.received(*message, now, initial());
    }
    const bool isCleared = merged.cleared > history.loaded().cleared;
    history.set(std::move(merged));
    if (isCleared)
        Q_EMIT cleared();
    stored.save();
}

void HistorySync::applyClear(const HistoryPage& page) {
    room.reset(Conversation::Reset::cleared);
    room.history.edit([&](History& history) { history.apply(page, room.id(), true); });
    Q_EMIT cleared();
    stored.save();
}

Task<ClearHistory> HistorySync::prepareClear() {
    const auto known = co_await room.session.read<ChatDetails>(
        APIRequest("/conversations/" + pathSegment(room.id()), HTTPMethod::get));
    if (room.accessDenied || room.history.loaded().changedMembership(known.historyMembershipId))
        throw NetworkError(NetworkError::Kind::unavailable);
    co_return ClearHistory(known, room.id(), room.accountID());
}

Task<> HistorySync::clearHistory(ClearHistory clear) {
    const auto isStillThere = [&] {
        return !room.accessDenied && !room.history.loaded().changedMembership(clear.membership);
    };
    if (clear.chat != room.id() || clear.account != room.accountID() || !isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto receipt = co_await room.session.read<ClearHistory::Receipt>(clear.request());
    const auto page = clear.confirmed(receipt);
    if (!isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    applyClear(page);
}

void HistorySync::updateFromInbox(const Chat& row) {
    const auto& known = room.chat.value().historyMembershipId;
    const auto& held = room.history.loaded();
    if (row.historyMembershipId &&
        (held.changedMembership(row.historyMembershipId) || (known && known != row.historyMembershipId))) {
        room.reset(Conversation::Reset::rejoined);
        History fresh;
        fresh.apply(
            {.historyClearedSeq = row.historyClearedSeq, .historyMembershipId = row.historyMembershipId},
            row.conversationId, false);
        room.history.set(std::move(fresh));
    } else {
        const auto through =
            std::max(room.chat.value().historyClearedSeq.value_or(0), row.historyClearedSeq.value_or(0));
        if (held.cleared < through && (!initial() || !held.messages.empty()))
            applyClear(held.clearPage(through));
    }
    room.chat = row;
}

Task<HistoryPage> HistorySync::browseHistory(QString before, int limit) {
    std::optional<HistoryPage> page;
    try {
        page = co_await room.read<HistoryPage>(ConversationRequests::history(room.id(), before, limit));
    } catch (const NetworkError& error) {
        if (error.kind == NetworkError::Kind::unavailable)
            room.reset(Conversation::Reset::lost);
        throw;
    }
    const auto& held = room.history.loaded();
    const bool rejoined = held.changedMembership(page->historyMembershipId);
    if (!rejoined && held.cleared >= page->historyClearedSeq.value_or(0))
        co_return *page;

    if (held.membership && !page->historyMembershipId) {
        room.reset(Conversation::Reset::lost);
    } else {
        auto row = room.chat.value();
        row.historyMembershipId = page->historyMembershipId;
        row.historyClearedSeq = page->historyClearedSeq;
        updateFromInbox(row);
        if (rejoined)
            scope.start(load({}));
    }
    throw NetworkError(NetworkError::Kind::unavailable);
}
