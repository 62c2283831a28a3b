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
    Q_EMIT conversation.session.get<ChatHistoryNotifier>().pageReceived(conversation.id(), page, older);
    auto& history = conversation.history;
    auto merged = history.loaded();
    merged.apply(page, conversation.id(), older);

    // Changes that arrived during the request are newer than the page.
    for (auto& message : merged.messages)
        if (const auto change = changesDuringLoad.find(message->messageId);
            change != changesDuringLoad.end() && change->second)
            message = *change->second;
    std::erase_if(merged.messages, [&](const SharedMessage& message) {
        const auto change = changesDuringLoad.find(message->messageId);
        return change != changesDuringLoad.end() && !change->second;
    });

    const auto& row = conversation.chat.value();
    if (row.historyClearedSeq.value_or(0) > merged.cleared &&
        (!row.historyMembershipId || row.historyMembershipId == page.historyMembershipId))
        merged.apply(merged.clearPage(*row.historyClearedSeq), conversation.id(), true);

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
    conversation.reset(Conversation::Reset::cleared);
    conversation.history.edit([&](History& history) { history.apply(page, conversation.id(), true); });
    Q_EMIT cleared();
    stored.save();
}

Task<ClearHistory> HistorySync::prepareClear() {
    const auto known = co_await conversation.session.read<ChatDetails>(
        APIRequest("/conversations/" + pathSegment(conversation.id()), HTTPMethod::get));
    if (conversation.accessDenied ||
        conversation.history.loaded().changedMembership(known.historyMembershipId))
        throw NetworkError(NetworkError::Kind::unavailable);
    co_return ClearHistory(known, conversation.id(), conversation.accountID());
}

Task<> HistorySync::clearHistory(ClearHistory clear) {
    const auto isStillThere = [&] {
        return !conversation.accessDenied &&
               !conversation.history.loaded().changedMembership(clear.membership);
    };
    if (clear.chat != conversation.id() || clear.account != conversation.accountID() || !isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto receipt = co_await conversation.session.read<ClearHistory::Receipt>(clear.request());
    const auto page = clear.confirmed(receipt);
    if (!isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    applyClear(page);
}

void HistorySync::updateFromInbox(const Chat& row) {
    const auto& known = conversation.chat.value().historyMembershipId;
    const auto& held = conversation.history.loaded();
    if (row.historyMembershipId &&
        (held.changedMembership(row.historyMembershipId) || (known && known != row.historyMembershipId))) {
        conversation.reset(Conversation::Reset::rejoined);
        History fresh;
        fresh.apply(
            {.historyClearedSeq = row.historyClearedSeq, .historyMembershipId = row.historyMembershipId},
            row.conversationId, false);
        conversation.history.set(std::move(fresh));
    } else {
        const auto through = std::max(conversation.chat.value().historyClearedSeq.value_or(0),
                                      row.historyClearedSeq.value_or(0));
        if (held.cleared < through && (!initial() || !held.messages.empty()))
            applyClear(held.clearPage(through));
    }
    conversation.chat = row;
}

Task<HistoryPage> HistorySync::browseHistory(QString before, int limit) {
    std::optional<HistoryPage> page;
    try {
        page = co_await conversation.read<HistoryPage>(
            ConversationRequests::history(conversation.id(), before, limit));
    } catch (const NetworkError& error) {
        if (error.kind == NetworkError::Kind::unavailable)
            conversation.reset(Conversation::Reset::lost);
        throw;
    }
    const auto& held = conversation.history.loaded();
    const bool rejoined = held.changedMembership(page->historyMembershipId);
    if (!rejoined && held.cleared >= page->historyClearedSeq.value_or(0))
        co_return *page;

    if (held.membership && !page->historyMembershipId) {
        conversation.reset(Conversation::Reset::lost);
    } else {
        auto row = conversation.chat.value();
        row.historyMembershipId = page->historyMembershipId;
        row.historyClearedSeq = page->historyClearedSeq;
        updateFromInbox(row);
        if (rejoined)
            scope.start(load({}));
    }
    throw NetworkError(NetworkError::Kind::unavailable);
}
