#include "APIRequest.h"
#include "Clock.h"
#include "Conversation.h"
#include "Defaults.h"
#include "NetworkError.h"

#include <QScopeGuard>

// Pages of history from the service, merged into what is held.

namespace {

constexpr int pageSize = 100;

} // namespace

Task<HistoryPage> Conversation::fetchPage(std::optional<QString> before) {
    auto page = co_await session.read<HistoryPage>(APIRequest::history(id(), before, pageSize));
    checkCancelled();
    co_return page;
}

Task<> Conversation::load(Load options) {
    co_await restoreHistory();
    checkCancelled();
    if (options.older && (loading || !history().cursor))
        co_return;
    if (options.recheck || offline)
        historySync.needsRecheck = true;
    if (loading) {
        historySync.pendingRefresh = true;
        co_return;
    }
    loading = true;
    auto before = options.older ? history().cursor : std::nullopt;
    bool isCutOff = true; // also when the view that asked is gone
    const auto done = qScopeGuard([&] {
        loading = false;
        initial = false;
        historySync.changesDuringLoad.clear();
        if (isCutOff && (!before || historySync.pendingRefresh) && historySync.refreshInterrupted &&
            session.token())
            askForRecovery();
    });
    while (co_await loadPage(before, options.openingAtUnread) || historySync.pendingRefresh)
        before.reset();
    isCutOff = false;
}

void Conversation::askForRecovery() {
    historySync.needsRecovery = true;
    if (historySync.refreshInterrupted)
        historySync.refreshInterrupted();
}

/// True when the newest page has to be asked for again, because the chat changed while this one was on its
/// way.
Task<bool> Conversation::loadPage(std::optional<QString> before, bool openingAtUnread) {
    historySync.pendingRefresh = false;
    const auto revision = quoteRevision.value();
    const bool rechecks = !before && std::exchange(historySync.needsRecheck, false);
    const auto again = [&] {
        historySync.needsRecheck |= rechecks;
        return !before;
    };
    std::exception_ptr failure;
    try {
        auto page = co_await fetchPage(before);
        const bool staysAtUnread = openingAtUnread && chat.value().unreadCount >= 1 &&
                                   chat.value().unreadAfterSeq && !historySync.hasSeveralReaders();
        QSet<QString> seen;
        while (!before && !staysAtUnread) {
            const auto gap = history().continuation(page, false);
            if (!gap || seen.contains(*gap))
                break;
            seen.insert(*gap);
            const auto older = co_await fetchPage(gap);
            // The user left and came back between the two pages.
            if (older.historyMembershipId != page.historyMembershipId)
                co_return again();
            page = page.including(older);
        }
        if (quoteRevision.value() != revision)
            co_return again();
        // Older messages of another stay say nothing of the newest ones.
        if (before && history().changedMembership(page.historyMembershipId))
            co_return true;
        accept(page, before.has_value(), rechecks);
        co_return false;
    } catch (const std::exception&) {
        // A refusal of what the chat was before says nothing of what it is now.
        if (quoteRevision.value() != revision)
            co_return again();
        failure = std::current_exception();
    }
    co_await fail(failure, !before);
    co_return false;
}

void Conversation::accept(const HistoryPage& page, bool older, bool rechecks) {
    if (history().changedMembership(page.historyMembershipId) ||
        history().cleared < page.historyClearedSeq.value_or(0)) {
        resetMembership(page);
    } else if (rechecks) {
        for (const auto& [quote, message] : quoted.value())
            if (!history().message(quote))
                scope.start(refreshMessage(quote));
    }
    accessDenied = false;
    merge(page, older, Clock::date());
    if (rechecks)
        reviewEarlierChanges(page);
    for (const auto& message : page.messages)
        if (message->conversationId == id() && message->content.decision &&
            message->content.decision->result())
            Defaults::standard().remove("ask." + accountID() + '.' + id() + '.' + message->messageId);

    if (!older && !historySync.needsRecheck)
        historySync.needsRecovery = false;
    offline = false;
    reconcileOutbox();
    if (!older)
        needsOutboxCheck = false;
    historyError = QString();
}

Task<> Conversation::fail(std::exception_ptr failure, bool newest) {
    QString message;
    bool isOffline = false;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        if (NetworkError::is(error, NetworkError::Kind::unavailable))
            denyAccess();
        isOffline = retryableDelivery(error);
        message = isOffline ? tr("Offline. Unsent changes stay in this chat.") : describe(error);
    }
    checkCancelled();
    offline = isOffline;
    if (isOffline)
        co_await restoreOlderRows();
    if (newest && isOffline)
        askForRecovery();
    else if (newest && !historySync.needsRecheck)
        historySync.needsRecovery = false;
    historyError = message;
}
