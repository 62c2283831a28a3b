#include "CallTranscriptModel.h"

#include "CallSessions.h"
#include "HistorySync.h"

#include <algorithm>

namespace {

QString timeOf(qint64 milliseconds) {
    const auto seconds = milliseconds / 1000;
    return QStringLiteral("%1:%2").arg(seconds / 60).arg(seconds % 60, 2, 10, QChar('0'));
}

} // namespace

void CallTranscriptModel::begin() {
    hasLater.setBinding([this] { return timeline->passage.value() != nullptr; });
    loading.setBinding([this] {
        const auto* const passage = timeline->passage.value();
        return passage ? passage->loading.value() : conversation->historySync.loading.value();
    });
    update();
}

void CallTranscriptModel::update() {
    std::vector<Line> shown;
    changes.observe([&] {
        const auto& history = timeline->history();
        hasEarlier = history.cursor.has_value();
        for (const auto& message : callLines(history, session))
            shown.push_back(lineOf(*message));
    });
    const auto request = std::ranges::find_if(shown, [](const Line& line) { return line.time.isEmpty(); });
    if (request != shown.end())
        request->beginsRequests = true;
    lines.set(std::move(shown));
}

CallTranscriptModel::Line CallTranscriptModel::lineOf(const ChatMessage& message) const {
    const auto& spoken = message.content.fragment;
    const bool isAgent = spoken ? spoken->speaker == u"assistant" : message.isVyn();
    return {.message = message.messageId,
            .speaker = isAgent ? conversation->chat.value().name() : tr("You"),
            .time = spoken ? timeOf(spoken->startMs) : QString(),
            .text = spoken ? spoken->delta : message.content.displayText(),
            .beginsRequests = false};
}

void CallTranscriptModel::loadEarlier() {
    if (timeline->passage)
        timeline->startExtending(HistoryPassage::Direction::older);
    else
        scope.start([chat = conversation->shared_from_this()]() -> Task<> {
            co_await chat->historySync.load({.older = true});
        });
}

void CallTranscriptModel::loadLater() {
    timeline->startExtending(HistoryPassage::Direction::newer);
}

void CallTranscriptModel::refresh() {
    scope.start(
        [chat = conversation->shared_from_this()]() -> Task<> { co_await chat->historySync.load({}); });
}

#include "moc_CallTranscriptModel.cpp"
