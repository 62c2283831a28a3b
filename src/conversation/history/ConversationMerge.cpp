#include "AskReplyLinks.h"
#include "ClearHistory.h"
#include "Conversation.h"
#include "HistoryPage.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "VynReplyRetries.h"

#include <algorithm>

// What the service says of the chat's history as a whole: pages, clears, another membership, the loss of the
// chat.

namespace {

std::optional<QString> lastID(const History& history) {
    return history.messages.empty() ? std::nullopt : std::optional(history.messages.back()->messageId);
}

} // namespace

void Conversation::merge(const HistoryPage& page, bool older, const QDateTime& now) {
    historySync.discardSnapshot();
    if (auto* const links = session.replyLinks())
        links->reconcile(page, id(), older);
    auto merged = history();
    merged.apply(page, id(), older);

    // What changed while the page was on its way is newer than the page.
    const auto& changes = historySync.changesDuringLoad;
    for (auto& message : merged.messages)
        if (const auto change = changes.find(message->messageId);
            change != changes.end() && change->second.recalled)
            message = *change->second.recalled;
    std::erase_if(merged.messages, [&](const SharedMessage& message) {
        const auto change = changes.find(message->messageId);
        return change != changes.end() && !change->second.recalled;
    });

    const auto& row = chat.value();
    if (row.historyClearedSeq.value_or(0) > merged.cleared &&
        (!row.historyMembershipId || row.historyMembershipId == page.historyMembershipId))
        merged.apply(merged.clearPage(*row.historyClearedSeq), id(), true);

    if (merged == history())
        return;
    auto quotes = quoted.value();
    for (const auto& message : history().messages)
        quotes.erase(message->messageId);
    // The reply outlives its message's place in the loaded history.
    const auto* const parent = saved().parentId ? history().message(*saved().parentId) : nullptr;
    if (parent && parent->sequenceId > merged.cleared && !merged.messages.empty() &&
        parent->sequenceId < merged.messages.front()->sequenceId &&
        !history().changedMembership(merged.membership))
        quotes.insert_or_assign(parent->messageId, *parent);
    quoted = quotes;

    if (!older && (!initial || !typing.value().empty()) && lastID(merged) != lastID(history())) {
        const auto newest = history().messages.empty() ? 0 : history().messages.back()->sequenceId;
        for (const auto& message : merged.messages)
            if (message->sequenceId > newest)
                received(*message, now);
    }
    setHistory(std::move(merged));
    saveRecent();
}

void Conversation::received(const ChatMessage& message, const QDateTime& now) {
    if (message.content.contentType == u"tickle" || message.content.contentType == u"activity" ||
        (!message.supported() && !message.content.decision))
        return;
    if (message.isOwn(accountID())) {
        recentVynReplies.clear();
        return;
    }
    const auto key = typingKey(message.author.user.id);
    auto left = typing.value();
    left.erase(key);
    typing = left;
    if (message.isVyn())
        recentVynReplies[key] = now;
}

void Conversation::resetMembership(const HistoryPage& page) {
    const bool changed = history().changedMembership(page.historyMembershipId);
    if (changed) {
        session.vynRetries->clear(id());
        if (auto* const links = session.replyLinks())
            links->clear(id());
        cancelJumps();
    }
    confirmedSends = ConfirmedSends();
    clearMedia();
    if (const auto recent = session.recent())
        recent->remove(id());
    invalidateQuotes(!changed);
    receipts.reset(std::nullopt);
}

void Conversation::applyClear(const HistoryPage& page) {
    session.vynRetries->clear(id());
    if (auto* const links = session.replyLinks())
        links->clear(id());
    cancelJumps();
    historySync.discardSnapshot();
    invalidateQuotes(false);
    clearMedia();
    if (const auto recent = session.recent())
        recent->remove(id());
    receipts.reset(std::nullopt);
    editHistory([&](History& history) { history.apply(page, id(), true); });
    if (saved().parentId && !history().message(*saved().parentId))
        chooseQuote(nullptr);
    saveRecent();
}

void Conversation::denyAccess() {
    session.vynRetries->clear(id());
    if (auto* const links = session.replyLinks())
        links->clear(id());
    cancelJumps();
    ++detailsRevision;
    historySync.discardSnapshot();
    clearMedia();
    accessDenied = true;
    if (const auto recent = session.recent())
        recent->forgetLast(id());
    typing = std::map<QString, QDateTime>();
    setHistory({});
    if (const auto recent = session.recent())
        recent->remove(id());
    invalidateQuotes(false);
    details = std::nullopt;
    receipts.reset(std::nullopt);
}

void Conversation::cancelJumps() {
    pendingMainJump = QString();
    showFailedSend = false;
    jumpRevision = jumpRevision + 1;
}

void Conversation::clearMedia() {}

void Conversation::invalidateQuotes(bool keepingRetries) {
    passages.clear();
    cancelReview();
    historySync.messageRequests.clear();
    if (!keepingRetries)
        historySync.interruptedMessages.clear();
    quoted = std::map<QString, SharedMessage>();
    if (!history().callSources.empty())
        editHistory([](History& history) { history.callSources.clear(); });
    quoteRevision = quoteRevision + 1;
}

Task<ClearHistory> Conversation::prepareClear() {
    const auto known = co_await session.read<ChatDetails>(
        APIRequest("/conversations/" + pathSegment(id()), HTTPMethod::get));
    if (accessDenied || history().changedMembership(known.historyMembershipId))
        throw NetworkError(NetworkError::Kind::unavailable);
    co_return ClearHistory(known, id(), accountID());
}

Task<> Conversation::clearHistory(ClearHistory clear) {
    const auto isStillThere = [&] { return !accessDenied && !history().changedMembership(clear.membership); };
    if (clear.chat != id() || clear.account != accountID() || !isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto receipt = co_await session.read<ClearHistory::Receipt>(clear.request());
    const auto page = clear.confirmed(receipt);
    if (!isStillThere())
        throw NetworkError(NetworkError::Kind::unavailable);
    applyClear(page);
}
