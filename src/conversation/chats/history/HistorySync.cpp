#include "HistorySync.h"

#include "Clock.h"
#include "ConversationRequests.h"
#include "LostReply.h"
#include "MessageReloads.h"
#include "NetworkError.h"
#include "StoredHistory.h"

#include <QScopeGuard>
#include <algorithm>

// Loads pages of the history. HistorySyncChanges.cpp merges them, and handles changes of the whole history.

namespace {

constexpr int pageSize = 100;

} // namespace

HistorySync::HistorySync(Conversation& conversation)
    : ChatPart(conversation)
    , reloads([this] { return load({}); })
    , stored(conversation.get<StoredHistory>())
    , messages(conversation.get<MessageReloads>()) {
    messages.paused.setBinding([this] { return loading.value(); });
    connect(&messages, &MessageReloads::began, this, [this](const QString& id) { review.noteChange(id); });
    connect(&conversation.history, &ChatHistory::overtaken, this,
            [this](const QString& id, const ChatMessage* recalled) {
                if (loading)
                    changesDuringLoad[id] = recalled ? std::optional(*recalled) : std::nullopt;
                review.noteChange(id);
            });
    connect(&conversation, &Conversation::historyReset, this, &HistorySync::cancelReview);
}

void HistorySync::end() {
    ChatPart::end();
    work.cancel();
}

Task<HistoryPage> HistorySync::fetchPage(std::optional<QString> before) {
    auto page = co_await ConversationRequests::loadWithinSizeLimit(pageSize, [&](int limit) {
        return conversation.session.read<HistoryPage>(
            ConversationRequests::history(conversation.id(), before, limit));
    });
    checkCancelled();
    co_return page;
}

Task<> HistorySync::load(Load options) {
    co_await stored.restore();
    checkCancelled();
    if (options.older && (loading || !conversation.history.loaded().cursor))
        co_return;
    // If only an older page has failed to load, there are no missed changes.
    const bool mayLackNews = offline() && !(options.older && pendingLoad == PendingLoad::nothing);
    if (options.recheck || mayLackNews)
        requestLoad(PendingLoad::everything);
    else if (!options.older)
        requestLoad(PendingLoad::newest);
    if (!loading) {
        loading = true;
        work = SharedTask<std::monostate>(run(options));
    }
    const auto present = work;
    co_await present.value();
}

Task<std::monostate> HistorySync::run(Load options) {
    const auto done = qScopeGuard([this] {
        if (initial())
            setResult(LoadResult::refused);
        loading = false;
        changesDuringLoad.clear();
        work = {};
    });
    // If this fails, still run the loads that were requested in the meantime.
    if (options.older)
        co_await loadOlder();
    bool isRepeated = false;
    while (pendingLoad != PendingLoad::nothing) {
        const auto due = std::exchange(pendingLoad, PendingLoad::nothing);
        reloads.begin();
        std::exception_ptr failure;
        try {
            if (const auto page = co_await fetchNewest(options.openingAtUnread)) {
                accept(*page, false, due == PendingLoad::everything);
                isRepeated = false;
                continue;
            }
            // The history may change once while it is being loaded. If it happens again, stop and show an
            // error.
            if (std::exchange(isRepeated, !isRepeated))
                throw NetworkError(NetworkError::Kind::invalidResponse);
            requestLoad(due);
            continue;
        } catch (const std::exception&) {
            failure = std::current_exception();
        }
        if (!co_await fail(failure, due))
            break;
    }
    co_return {};
}

/// Returns false if further requests are pointless.
Task<bool> HistorySync::loadOlder() {
    const auto revision = conversation.revision.value();
    std::exception_ptr failure;
    try {
        const auto before = conversation.history.loaded().cursor;
        const auto page = co_await fetchPage(before);
        if (conversation.revision == revision) {
            // Callers load pages until enough messages are visible. If the cursor doesn't advance, they would
            // never stop.
            if (page.hasMore && page.cursor == before)
                throw NetworkError(NetworkError::Kind::invalidResponse);
            // The user has left and rejoined the chat. Discard the page, and load the newest messages.
            if (conversation.history.loaded().changedMembership(page.historyMembershipId))
                requestLoad(PendingLoad::newest);
            else
                accept(page, true, false);
        }
        co_return true;
    } catch (const std::exception&) {
        if (conversation.revision != revision)
            co_return true;
        failure = std::current_exception();
    }
    co_return co_await fail(failure, PendingLoad::nothing);
}

/// Loads the newest page, and older ones until they connect with the loaded messages. Returns nothing if the
/// history has been replaced in the meantime.
Task<std::optional<HistoryPage>> HistorySync::fetchNewest(bool openingAtUnread) {
    const auto revision = conversation.revision.value();
    try {
        auto page = co_await fetchPage(std::nullopt);
        const auto& row = conversation.chat.value();
        const bool staysAtUnread =
            openingAtUnread && row.unreadCount >= 1 && row.unreadAfterSeq && !hasSeveralReaders();
        QSet<QString> seen;
        while (!staysAtUnread) {
            const auto gap = conversation.history.loaded().continuation(page, false);
            if (!gap || seen.contains(*gap))
                break;
            seen.insert(*gap);
            const auto older = co_await fetchPage(gap);
            // The user has left and rejoined the chat between the two requests.
            if (older.historyMembershipId != page.historyMembershipId)
                co_return std::nullopt;
            page = page.including(older);
        }
        co_return conversation.revision == revision ? std::optional(page) : std::nullopt;
    } catch (const std::exception&) {
        // Ignore the error if the history has been reset since the request.
        if (conversation.revision == revision)
            throw;
    }
    co_return std::nullopt;
}

bool HistorySync::hasSeveralReaders() const {
    return std::ranges::count_if(readers, [](const auto& reader) { return !reader.expired(); }) > 1;
}

void HistorySync::accept(const HistoryPage& page, bool older, bool rechecks) {
    const auto& held = conversation.history.loaded();
    if (held.changedMembership(page.historyMembershipId)) {
        conversation.reset(Conversation::Reset::rejoined);
    } else if (!held.messages.empty() && held.cleared < page.historyClearedSeq.value_or(0)) {
        conversation.reset(Conversation::Reset::shortened);
    } else if (rechecks) {
        for (const auto& [id, message] : conversation.history.quoted.value())
            if (!held.message(id))
                scope.start(messages.reload(id));
    }
    conversation.accessDenied = false;
    merge(page, older, Clock::date());
    if (rechecks)
        beginReview(page);
    setResult(LoadResult::current);
    error = QString();
    Q_EMIT pageMerged(page, older);
}

void HistorySync::beginReview(const HistoryPage& page) {
    auto changed = messages.running();
    for (const auto& [id, change] : changesDuringLoad)
        changed.insert(id);
    review.begin(page, std::move(changed));
}

/// Returns false if further requests are pointless.
Task<bool> HistorySync::fail(std::exception_ptr failure, PendingLoad due) {
    QString reason;
    bool isOffline = false;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        if (NetworkError::is(error, NetworkError::Kind::unavailable))
            conversation.reset(Conversation::Reset::lost);
        isOffline = isOutage(error);
        reason = isOffline ? tr("Offline. Unsent changes stay in this chat.") : describe(error);
    }
    checkCancelled();
    setResult(isOffline ? LoadResult::offline : LoadResult::refused);
    if (isOffline) {
        requestLoad(due);
        co_await stored.restoreOlder();
        Q_EMIT conversation.interrupted();
    }
    error = reason;
    co_return !isOffline;
}

/// If only an older page has failed, retries only that one. Loading the newest page would clear the error
/// message, the view would then request the older page again, and the message would flicker.
Task<> HistorySync::recover() {
    const bool older = pendingLoad == PendingLoad::nothing && conversation.history.loaded().cursor;
    co_await load({.older = older, .recheck = !older});
}

void HistorySync::setResult(LoadResult result) {
    stored.endRestoring();
    lastResult = result;
}

#include "moc_HistorySync.cpp"
