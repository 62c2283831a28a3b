#include "ChatJumps.h"
#include "Clock.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "StoredHistory.h"
#include "TranscriptState.h"

// Jumping to messages and back.

namespace {

constexpr auto highlightTime = 1200ms;

} // namespace

void TranscriptState::latest() {
    positioned = true;
    cancelNavigation();
    scroll(TranscriptPosition::Bottom());
}

void TranscriptState::takeInboxJump() {
    const auto target = currentConversation().get<ChatJumps>().pendingMainJump.value();
    if (target.isEmpty())
        return;
    currentConversation().get<ChatJumps>().showFailedSend = false;
    jumpTarget = target;
    currentConversation().get<ChatJumps>().pendingMainJump = QString();
}

std::optional<TranscriptState::Place> TranscriptState::place() const {
    const auto mark = savedPosition();
    const bool isAtEnd = nearBottom && !shownPassage.value();
    return positioned && (mark || isAtEnd)
               ? std::optional(Place{mark, shownPassage, currentConversation().revision})
               : std::nullopt;
}

void TranscriptState::center(const QString& message) {
    positioned = true;
    show(message);
    scroll(TranscriptPosition::Center{message});
}

Task<> TranscriptState::jump() {
    const auto target = jumpTarget.value();
    if (target.isEmpty())
        co_return;
    const auto before = place();
    restoreFailed = false;
    opening = false;
    try {
        if (!co_await locate(target))
            co_return;
        co_await showTarget(target, before);
        if (jumpTarget == target)
            jumpTarget = QString();
    } catch (const Interrupted&) {
        // The history was reset, so the message is gone.
        if (jumpTarget == target)
            jumpTarget = QString();
    } catch (const std::exception& error) {
        if (jumpTarget == target)
            fail(target, error);
    }
}

/// Shows the part of the history that contains the message. Returns false if the target has changed
/// meanwhile.
Task<bool> TranscriptState::locate(QString target) {
    co_await waitForLoads(target);
    if (jumpTarget == target && !currentConversation().history.loaded().message(target) &&
        !history().message(target))
        co_await fetch(target);
    if (jumpTarget != target)
        co_return false;
    if (currentConversation().history.loaded().message(target))
        setPassage(nullptr);
    co_return true;
}

/// Waits for running loads, which may contain the message, and loads the newest messages if there are any.
Task<> TranscriptState::waitForLoads(QString target) {
    const auto isMissing = [&] {
        return jumpTarget == target && !currentConversation().history.loaded().message(target);
    };
    while ((openingLoad || currentConversation().historySync.initial() ||
            currentConversation().historySync.loading) &&
           isMissing())
        co_await sleepFor(60ms);
    if (isMissing() && !history().message(target) && !reachesEnd())
        co_await currentConversation().historySync.load({});
    checkCancelled();
}

/// Loads the message with those around it from the service, or from the disk during an outage.
Task<> TranscriptState::fetch(QString target) {
    if (!currentConversation().history.loaded().cursor) {
        // All older messages are loaded, so this must be a new one, which arrived while the window was
        // closed.
        co_await currentConversation().historySync.load({});
        checkCancelled();
        if (jumpTarget == target && !currentConversation().history.loaded().message(target))
            throw NetworkError(NetworkError::Kind::unavailable);
        co_return;
    }
    std::exception_ptr unreachable;
    try {
        auto found = co_await HistoryPassage::open(&currentConversation(), target);
        checkCancelled();
        if (jumpTarget != target)
            co_return;
        show(std::move(found));
        if (!history().message(target))
            co_await currentConversation().historySync.load({}); // the message is newer than the loaded ones
    } catch (const std::exception& error) {
        if (!isOutage(error))
            throw;
        unreachable = std::current_exception();
    }
    if (unreachable)
        co_await currentConversation().get<StoredHistory>().restoreOlder();
    checkCancelled();
    if (currentConversation().history.loaded().message(target) || history().message(target))
        co_return;
    if (unreachable)
        std::rethrow_exception(unreachable);
    throw NetworkError(NetworkError::Kind::unavailable);
}

Task<> TranscriptState::showTarget(QString target, std::optional<Place> before) {
    Q_EMIT visited(target);
    // After several jumps, goBack() leads to where the first one began.
    if (!canGoBack && (!before || !before->mark || before->mark->message != target))
        previous = before;

    const auto sessions = history().callSessions();
    const auto session = sessions.find(target);
    if (session == sessions.end()) {
        highlighted = target;
        center(target);
        co_await sleepFor(highlightTime);
        co_return;
    }
    // A voice session has one row for all its messages.
    const auto isOfSession = [&](const SharedMessage& message) {
        const auto found = sessions.find(message->messageId);
        return found != sessions.end() && found->second == session->second;
    };
    const auto row = std::ranges::find_if(rows(), isOfSession);
    if (row != rows().end())
        center((*row)->messageId);
    Q_EMIT callOpened(session->second);
}

void TranscriptState::fail(const QString& target, const std::exception& error) {
    jumpTarget = QString();
    if (!currentConversation().historySync.initial() &&
        currentConversation().historySync.error.value().isEmpty() &&
        NetworkError::is(error, NetworkError::Kind::unavailable))
        Q_EMIT jumpFailed(target);
    jumpError = isOutage(error) ? tr("Offline") : tr("The original message is unavailable.");
}

void TranscriptState::goBack() {
    if (!canGoBack)
        return;
    const auto place = *previous.value();
    if (!place.mark)
        return latest();
    previous = std::nullopt;
    jumpTarget = QString();
    returnedPhoto = std::nullopt;
    setPassage(place.passage);
    window = TranscriptWindow();
    show(place.mark->message);
    scroll(TranscriptPosition::Top{place.mark->message, place.mark->inset});
}

void TranscriptState::returnToPhoto(const ChatMediaItem::ID& item) {
    jumpTarget = QString();
    returnedPhoto = item;
    if (std::ranges::find(rows(), item.message, &ChatMessage::messageId) == rows().end()) {
        jumpTarget = item.message;
    } else if (!visible.ids.contains(item.message)) {
        if (!canGoBack)
            previous = place();
        center(item.message);
    }
    scope.start([this, item]() -> Task<> {
        co_await sleepFor(highlightTime);
        if (returnedPhoto.value() == item)
            returnedPhoto = std::nullopt;
    });
}
