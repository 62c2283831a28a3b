#include "Clock.h"
#include "HistorySync.h"
#include "TranscriptState.h"

#include <QScopeGuard>

// Loading older messages, and newer ones after a jump into the past.

void TranscriptState::report(const QStringList& seen, const QString& last, bool end, bool start) {
    visible.update(seen, last);
    reportedEnd = end && shownPassage.value() ? last : QString();
    nearBottom = end;
    startInView = start;
    needsOlderPage = start;
    // At the end, the button that leads back there is useless.
    if (end && !shownPassage.value() && previous.value() && !previous.value()->mark)
        previous = std::nullopt;
    if (isUnplaced() && !restoreFailed && motion->scrolled && !end)
        keepPlace();
}

void TranscriptState::requestOlderPage() {
    needsOlderPage = false;
    const auto& shown = shownPassage.value();
    const auto& error = shown ? shown->error.value() : currentConversation().historySync.error.value();
    // After an error, the service is only asked again if the user wants that.
    if (error.isEmpty() || window.value().start(rows()) > 0)
        loadOlder();
}

void TranscriptState::loadOlder() {
    if (revealEarlier())
        return;
    if (shownPassage.value()) {
        startExtending(HistoryPassage::Direction::older);
        return;
    }
    if (loadingPage || currentConversation().historySync.loading ||
        !currentConversation().history.loaded().cursor)
        return;
    show(std::nullopt);
    loadingPage = true;
    scope.start(loadOlderPage());
}

Task<> TranscriptState::loadOlderPage() {
    const auto done = qScopeGuard([this] { loadingPage = false; });
    co_await currentConversation().historySync.load({.older = true});
    if (!shownPassage.value() && !revealEarlier() &&
        currentConversation().historySync.error.value().isEmpty())
        askForMore();
}

/// Requests another page if the start is still in view. The list doesn't report that again if the last page
/// only contained invisible messages.
void TranscriptState::askForMore() {
    needsOlderPage = startInView && history().cursor;
}

void TranscriptState::startExtending(HistoryPassage::Direction direction) {
    scope.start(extend(direction));
}

Task<> TranscriptState::extend(HistoryPassage::Direction direction) {
    const auto extended = shownPassage.value();
    if (!extended)
        co_return;
    // A passage ignores requests while it is loading. For older messages, new rows cause another request. For
    // newer ones, the list won't report its end again, so wait.
    if (direction == HistoryPassage::Direction::older && extended->loading)
        co_return;
    while (extended->loading)
        co_await sleepFor(60ms);
    const bool isLive = co_await extended->extend(direction);
    checkCancelled();
    if (shownPassage.value() != extended)
        co_return;
    if (isLive) {
        const auto& held = extended->rows();
        const auto first = held.empty() ? std::nullopt : std::optional(held.front()->messageId);
        extended->join();
        setPassage(nullptr);
        show(first);
    } else if (direction == HistoryPassage::Direction::older && !revealEarlier() &&
               extended->error.value().isEmpty()) {
        askForMore();
    }
}
