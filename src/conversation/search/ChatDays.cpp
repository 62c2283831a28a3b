#include "ChatDays.h"

#include "ChatHistory.h"
#include "HistorySync.h"
#include "NetworkError.h"
#include "SearchText.h"

#include <QRegularExpression>
#include <algorithm>

namespace {

constexpr int pageSize = 24;

} // namespace

Task<HistoryPage> ChatDays::pageThrough(qint64 sequence) {
    return conversation.historySync.browseHistory(QString::number(sequence + 1), pageSize);
}

bool ChatDays::counts(const ChatMessage& message) const {
    return message.conversationId == conversation.id() &&
           message.sequenceId > conversation.history.loaded().cleared && message.date();
}

ChatDays::View ChatDays::inspect(const std::vector<SharedMessage>& messages,
                                 const std::vector<SharedMessage>& transcript, const Range& day) const {
    View view;
    for (auto message = messages.rbegin(); message != messages.rend() && !view.hasEarlierMessages;
         ++message) {
        if (!counts(**message))
            continue;
        const auto date = *(*message)->date();
        const bool isNewest = !view.hasLaterMessages;
        view.hasEarlierMessages = date < day.start;
        view.passed = isNewest ? date >= day.end : view.passed;
        view.hasLaterMessages = view.hasLaterMessages || !view.hasEarlierMessages;
    }
    if (!view.hasLaterMessages)
        return view;
    const auto first = std::ranges::find_if(transcript, [&](const SharedMessage& message) {
        return searchable(*message) && counts(*message) && *message->date() >= day.start &&
               *message->date() < day.end;
    });
    if (first != transcript.end())
        view.first = (*first)->messageId;
    return view;
}

ChatDays::View ChatDays::inspect(const HistoryPage& page, const Range& day) const {
    History history;
    std::ranges::copy_if(page.messages, std::back_inserter(history.messages),
                         [](const SharedMessage& message) { return message->visible(); });
    return inspect(page.messages, history.transcript(), day);
}

Task<std::optional<QString>> ChatDays::firstMessage(QDate day) {
    checkCancelled();
    const auto& sync = conversation.historySync;
    const auto& held = conversation.history.loaded();
    if (conversation.accessDenied || !conversation.session.token() ||
        (held.messages.empty() && !sync.error.value().isEmpty()))
        throw NetworkError(NetworkError::Kind::unavailable);

    const Range range{day.startOfDay(), day.addDays(1).startOfDay()};
    const auto loaded = inspect(held.messages, conversation.history.rows(), range);
    bool isNumber = false;
    const auto cursor = held.cursor.value_or(QString()).toLongLong(&isNumber);
    if (loaded.hasEarlierMessages || !isNumber || cursor <= 1 || held.cleared >= cursor - 1)
        co_return loaded.first;

    // Look for the page in which the day begins.
    const auto newest = cursor - 1;
    auto lowest = held.cleared + 1, highest = newest;
    std::optional<View> beginning;
    qint64 end = 0;
    while (lowest <= highest) {
        const auto probe = lowest + (highest - lowest) / 2;
        const auto page = co_await pageThrough(probe);
        const auto view = inspect(page, range);
        if (!view.hasLaterMessages) {
            lowest = probe + 1;
            continue;
        }
        beginning = view;
        end = probe;
        if (view.hasEarlierMessages || !page.hasMore)
            break;
        const auto first = page.messages.empty() ? 0 : page.messages.front()->sequenceId;
        if (first <= 0 || first > probe)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        highest = first - 1;
    }
    // The messages of this page may all be deleted or hidden, so continue with the next ones.
    while (beginning && !beginning->first && !beginning->passed && end < newest) {
        end = std::min(end + pageSize, newest);
        beginning = inspect(co_await pageThrough(end), range);
    }
    co_return beginning && (beginning->first || beginning->passed) ? beginning->first : loaded.first;
}
