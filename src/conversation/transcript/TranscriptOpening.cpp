#include "ChatJumps.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "StoredHistory.h"
#include "TranscriptState.h"

#include <QScopeGuard>

// Opening a chat at the right position, and following new messages.

namespace {

/// With fewer rows, the list may be too short to scroll, and older messages would be out of reach.
constexpr size_t screenful = 20;

Task<> whileTrue(QProperty<bool>& value) {
    while (value) {
        const SharedPromise<std::monostate> changed;
        const auto change = value.addNotifier([&] { changed.resolve({}); });
        co_await changed;
    }
}

} // namespace

/// Returns whether the chat's newest known message is loaded.
bool TranscriptState::reachesEnd() const {
    const auto& messages = currentConversation().history.loaded().messages;
    return messages.empty() ? !chat().lastMessageId : messages.back()->messageId == chat().lastMessageId;
}

QString TranscriptState::unreadStart() const {
    return currentConversation()
        .history.loaded()
        .unreadStart(chat(), currentConversation().accountID())
        .value_or(QString());
}

Task<> TranscriptState::open(Opening callbacks) {
    openingLoad = true;
    const auto loaded = qScopeGuard([this] { openingLoad = false; });
    restoreFailed = false;
    motion->scrolled = false;
    auto& readers = currentConversation().historySync.readers;
    std::erase_if(readers, [](const auto& reader) { return reader.expired(); });
    readers.insert(motion);
    co_await currentConversation().get<StoredHistory>().restore();
    const auto saved = co_await callbacks.savedPosition();
    const auto anchor = saved ? std::optional(saved->message) : std::nullopt;
    const bool isCached = !currentConversation().history.loaded().messages.empty();

    const bool openingAtUnread =
        isUnplaced() && !saved && chat().unreadCount >= 1 && chat().unreadAfterSeq && !reachesEnd();
    if (isUnplaced() && !openingAtUnread && isCached &&
        (chat().unreadCount == 0 || saved || !unreadStart().isEmpty()) &&
        !currentConversation().history.loaded().needsEarlierPage(chat(), anchor)) {
        position(saved);
        if (reachesEnd())
            callbacks.read();
    }

    if (currentConversation().historySync.initial() && currentConversation().historySync.loading)
        co_await whileTrue(currentConversation().historySync.loading);
    else
        co_await currentConversation().historySync.load(
            {.recheck = isCached, .openingAtUnread = openingAtUnread});
    co_await findRows(1);
    checkCancelled();
    openingLoad = false;

    if (isUnplaced() && saved && !currentConversation().history.loaded().message(saved->message)) {
        if (currentConversation().historySync.offline()) {
            restoreFailed = true;
            co_return;
        }
        if (currentConversation().history.loaded().cursor) {
            co_await restore(*saved);
            if (!isUnplaced() || restoreFailed)
                co_return;
        }
    }
    while (isUnplaced() && !saved &&
           currentConversation().history.loaded().needsEarlierPage(chat(), std::nullopt)) {
        const auto after = chat().unreadAfterSeq;
        co_await openUnread(*after);
        if (positioned || restoreFailed)
            co_return;
        if (chat().unreadAfterSeq == after)
            break;
    }
    checkCancelled();
    if (isUnplaced())
        position(saved);
    positioned = true;
    callbacks.read();
    co_await findRows(screenful);
}

/// Loads older pages until there are enough rows. The newest pages may only contain the steps of an agent,
/// which are invisible messages.
Task<> TranscriptState::findRows(size_t count) {
    while (!shownPassage.value() && currentConversation().history.rows().size() < count &&
           currentConversation().history.loaded().cursor &&
           currentConversation().historySync.error.value().isEmpty()) {
        if (currentConversation().historySync.loading)
            co_await whileTrue(currentConversation().historySync.loading);
        else
            co_await currentConversation().historySync.load({.older = true});
        checkCancelled();
    }
}

/// Scrolls to the saved position, to the first unread message, or else to the end.
void TranscriptState::position(const std::optional<ReadingPosition>& saved) {
    visible.update({}, {});
    firstUnread = unreadStart();
    const bool isSaved = saved && currentConversation().history.loaded().message(saved->message);
    const auto target = isSaved ? saved->message : firstUnread.value();
    show(target.isEmpty() ? std::nullopt : std::optional(target));
    if (target.isEmpty()) {
        scroll(TranscriptPosition::Bottom());
    } else {
        nearBottom = false;
        scroll(TranscriptPosition::Top{target, isSaved ? saved->inset : 0});
    }
    positioned = true;
}

/// Keeps the current position, because the person has scrolled before the chat was completely loaded.
void TranscriptState::keepPlace() {
    firstUnread = unreadStart();
    show(std::nullopt);
    positioned = true;
}

Task<> TranscriptState::restore(ReadingPosition saved) {
    try {
        auto found = co_await HistoryPassage::open(&currentConversation(), saved.message);
        checkCancelled();
        if (!isUnplaced())
            co_return;
        show(std::move(found));
        nearBottom = false;
        opening = false;
        positioned = true;
        show(saved.message);
        scroll(TranscriptPosition::Top{saved.message, saved.inset});
    } catch (const std::exception& error) {
        failToRestore(error);
    }
}

Task<> TranscriptState::openUnread(qint64 after) {
    if (currentConversation().historySync.offline()) {
        restoreFailed = true;
        co_return;
    }
    try {
        auto found = co_await HistoryPassage::firstUnread(&currentConversation(), after);
        checkCancelled();
        if (!found || !isUnplaced() || chat().unreadAfterSeq != after)
            co_return;
        const auto unread = found->history().unreadStart(chat(), currentConversation().accountID());
        if (!unread)
            co_return;
        show(std::move(found));
        firstUnread = *unread;
        nearBottom = false;
        positioned = true;
        show(*unread);
        scroll(TranscriptPosition::Top{*unread});
    } catch (const std::exception& error) {
        failToRestore(error);
    }
}

/// Allows another try after an outage. Other errors mean that the message is gone, so the chat opens without
/// it.
void TranscriptState::failToRestore(const std::exception& error) {
    if (isUnplaced() && isOutage(error))
        restoreFailed = true;
}

void TranscriptState::tailChanged(const QString& before, const QString& saved) {
    if (!positioned || !jumpTarget.value().isEmpty() || shownPassage.value())
        return;
    if (!before.isEmpty() && !nearBottom) {
        const auto kept =
            caughtUp || firstUnread.value().isEmpty() ? std::nullopt : std::optional(firstUnread.value());
        firstUnread = currentConversation()
                          .history.loaded()
                          .unreadMarker(kept, before, currentConversation().accountID())
                          .value_or(QString());
        caughtUp = false;
        return;
    }
    if (before.isEmpty()) {
        show(std::nullopt);
        const auto& target = scrollPosition.value().target;
        if ((target && std::holds_alternative<TranscriptPosition::Send>(*target)) ||
            !firstUnread.value().isEmpty() || !saved.isEmpty())
            return;
    }
    scroll(TranscriptPosition::Bottom());
}

void TranscriptState::revealFailure() {
    if (!positioned || currentConversation().historySync.initial() ||
        !currentConversation().get<ChatJumps>().showFailedSend)
        return;
    currentConversation().get<ChatJumps>().showFailedSend = false;
    const auto* failed = currentConversation().outbox.failedSend();
    if (!failed || currentConversation().accessDenied)
        return;
    const auto id = failed->id();
    cancelNavigation();
    scroll(TranscriptPosition::Send{id});
}
