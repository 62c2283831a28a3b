#include "TranscriptState.h"

#include "ChatReadState.h"
#include "HistorySync.h"

// The common parts. TranscriptOpening, TranscriptJumps and TranscriptPaging contain the rest.

TranscriptState::TranscriptState() {
    nearBottom = true;
    // Keep the older messages that are loaded. Otherwise, the page that requested the jump could close and
    // delete the target with them.
    jumpTarget.onChange(this, [this, held = std::vector<std::shared_ptr<HistoryPassage>>()]() mutable {
        highlighted = QString();
        jumpError = QString();
        held.clear();
        if (!jumpTarget.value().isEmpty() && conversation.value())
            held = currentConversation().history.openPassages();
    });
    canGoBack.setBinding([this] {
        const auto& place = previous.value();
        if (!place || place->revision != currentConversation().revision || currentConversation().accessDenied)
            return false;
        if (!place->mark)
            return true;
        const auto& rows = place->passage ? place->passage->rows() : currentConversation().history.rows();
        return std::ranges::find(rows, place->mark->message, &ChatMessage::messageId) != rows.end();
    });

    // Load nothing during a jump, but remember that it is needed, because the list doesn't report its
    // position again.
    shouldLoadOlder.setBinding([this] {
        return needsOlderPage && positioned && !nearBottom && jumpTarget.value().isEmpty() &&
               (window.value().start(rows()) > 0 || !currentConversation().historySync.loading);
    });
    newerCursor.setBinding([this] {
        const auto& shown = shownPassage.value();
        const bool goesOn = shown && shown->error.value().isEmpty() && !shown->rows().empty();
        const bool isWanted = goesOn && nearBottom && jumpTarget.value().isEmpty() &&
                              shown->rows().back()->messageId == reportedEnd.value();
        return isWanted ? reportedEnd.value() : QString();
    });
}

const std::vector<SharedMessage>& TranscriptState::rows() const {
    const auto& shown = shownPassage.value();
    return shown ? shown->rows() : currentConversation().history.rows();
}

const History& TranscriptState::history() const {
    const auto& shown = shownPassage.value();
    return shown ? shown->history() : currentConversation().history.loaded();
}

void TranscriptState::setPassage(std::shared_ptr<HistoryPassage> next) {
    passage = next.get();
    shownPassage = std::move(next);
}

void TranscriptState::scroll(TranscriptPosition::Target target) {
    auto position = scrollPosition.value();
    position.jump(std::move(target));
    scrollPosition = position;
}

void TranscriptState::show(const std::optional<QString>& message) {
    auto wider = window.value();
    wider.include(message, rows());
    window = wider;
}

bool TranscriptState::revealEarlier() {
    auto wider = window.value();
    const bool isWider = wider.revealEarlier(rows(), chat().type == u"group");
    window = wider;
    return isWider;
}

void TranscriptState::show(std::shared_ptr<HistoryPassage> next) {
    window = TranscriptWindow();
    if (next->reachesLiveHistory()) {
        next->join();
        setPassage(nullptr);
        return;
    }
    std::erase_if(currentConversation().history.passages,
                  [&](const auto& known) { return known.expired() || known.lock() == next; });
    currentConversation().history.passages.push_back(next);
    setPassage(std::move(next));
}

void TranscriptState::cancelNavigation() {
    previous = std::nullopt;
    restoreFailed = false;
    if (shownPassage.value()) {
        setPassage(nullptr);
        window = TranscriptWindow();
        scroll(TranscriptPosition::Bottom());
    }
    jumpTarget = QString();
    jumpError = QString();
    returnedPhoto = std::nullopt;
}

std::optional<ReadingPosition> TranscriptState::savedPosition() const {
    if (nearBottom && !shownPassage.value())
        return std::nullopt;
    const auto& shown = history();
    if (motion->bookmark && shown.message(motion->bookmark->message))
        return motion->bookmark;
    const auto first = visible.first(shown);
    return first.isEmpty() ? std::nullopt : std::optional(ReadingPosition{first});
}

std::optional<ChatReadReason> TranscriptState::readReason() {
    if (!positioned || shownPassage.value())
        return std::nullopt;
    if (!jumpTarget.value().isEmpty()) {
        opening = false;
        return std::nullopt;
    }
    const auto& shown = currentConversation().history.rows();
    const bool isAtEnd = !shown.empty() && shown.back()->messageId == visible.end;
    caughtUp |= isAtEnd;
    if (!opening)
        return isAtEnd && !currentConversation().historySync.initial() &&
                       currentConversation().historySync.error.value().isEmpty()
                   ? std::optional(ChatReadReason::read)
                   : std::nullopt;
    if ((!reachesEnd() &&
         (currentConversation().historySync.initial() || currentConversation().historySync.loading)) ||
        (visible.ids.isEmpty() && !shown.empty()))
        return std::nullopt;
    opening = false;
    return isAtEnd ? ChatReadReason::openAndRead : ChatReadReason::open;
}

#include "moc_TranscriptState.cpp"
