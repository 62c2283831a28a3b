#include "HistoryReview.h"

#include "ChatHistoryNotifier.h"
#include "Clock.h"
#include "HistoryPassage.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "SearchText.h"
#include "StoredHistory.h"

#include <limits>

namespace {

std::unordered_map<QString, SharedMessage> byID(const std::vector<SharedMessage>& messages) {
    std::unordered_map<QString, SharedMessage> result;
    for (const auto& message : messages)
        result.insert_or_assign(message->messageId, message);
    return result;
}

} // namespace

HistoryReview::HistoryReview(HistorySync& sync)
    : sync(sync)
    , conversation(sync.conversation) {}

void HistoryReview::begin(const HistoryPage& page, QSet<QString> changed) {
    cancel();
    if (!conversation.history.loaded().continuation(page, true) &&
        conversation.history.openPassages().empty())
        return;
    liveChanges = std::move(changed);
    task = sync.scope.start(run(conversation.history.loaded(), page));
}

void HistoryReview::cancel() {
    task.reset();
    liveChanges.reset();
}

void HistoryReview::noteChange(const QString& id) {
    if (liveChanges)
        liveChanges->insert(id);
}

Task<> HistoryReview::run(History before, HistoryPage page) {
    try {
        co_await sleepFor(350ms);
        for (const auto& passage : conversation.history.openPassages()) {
            if (passage->history().messages.empty())
                continue;
            const auto newest = passage->history().messages.back()->sequenceId;
            if (newest == std::numeric_limits<qint64>::max())
                continue;
            const auto start = co_await sync.fetchPage(QString::number(newest + 1));
            co_await compare(passage->history(), start, passage);
        }
        co_await compare(before, page, nullptr);
    } catch (const std::exception& error) {
        checkCancelled();
        if (NetworkError::is(error, NetworkError::Kind::unavailable)) {
            conversation.reset(Conversation::Reset::lost);
        } else {
            sync.requestLoad(HistorySync::PendingLoad::everything);
            if (isOutage(error) && conversation.session.token()) {
                sync.lastResult = HistorySync::LoadResult::offline;
                Q_EMIT conversation.interrupted();
            }
        }
    }
    liveChanges.reset();
}

Task<> HistoryReview::compare(History before, HistoryPage page, std::shared_ptr<HistoryPassage> passage) {
    const auto check = [&](const HistoryPage& fetched) {
        if (!before.changedMembership(fetched.historyMembershipId) &&
            fetched.historyMembershipId == page.historyMembershipId &&
            before.cleared >= fetched.historyClearedSeq.value_or(0))
            return;
        // The history has been cleared or replaced, so there is nothing left to compare.
        cancel();
        sync.scope.start(sync.load({}));
        checkCancelled();
    };
    check(page);
    QSet<QString> seen;
    while (const auto cursor = before.continuation(page, true)) {
        if (seen.contains(*cursor))
            co_return;
        seen.insert(*cursor);
        const auto older = co_await sync.fetchPage(cursor);
        check(older);
        page = page.including(older);
    }

    auto after = before;
    after.apply(page, conversation.id(), false);
    if (after.messages != before.messages)
        apply(byID(before.messages), byID(after.messages), passage.get());
}

void HistoryReview::apply(const Messages& before, const Messages& after, HistoryPassage* passage) {
    const auto shown = passage ? passage->history().messages : conversation.history.loaded().messages;
    std::vector<SharedMessage> reviewed;
    for (const auto& message : shown) {
        const auto& id = message->messageId;
        const auto known = before.find(id);
        const bool isLive = liveChanges && liveChanges->contains(id);
        if (isLive || known == before.end() || known->second != message) {
            reviewed.push_back(message);
            continue;
        }
        const auto fresh = after.find(id);
        if (fresh != after.end())
            reviewed.push_back(fresh->second);
        if (fresh != after.end() && fresh->second == message)
            continue;
        const bool isGone = fresh == after.end() || fresh->second->recalled();
        if (isGone)
            Q_EMIT conversation.session.get<ChatHistoryNotifier>().messageRemoved(conversation.id(), id);
        // The search index only needs an update if the searchable text has changed.
        if (passage && (isGone || searchText(*fresh->second) != searchText(*message)))
            sync.stored.forget(id, !isGone);
    }
    if (reviewed == shown)
        return;

    auto quotes = conversation.history.quoted.value();
    std::erase_if(quotes, [&](const auto& quote) { return before.contains(quote.first); });
    conversation.history.quoted = quotes;
    if (passage) {
        auto history = passage->history();
        history.messages = std::move(reviewed);
        passage->setHistory(std::move(history));
        return;
    }
    conversation.history.edit([&](History& history) { history.messages = std::move(reviewed); });
    sync.stored.save();
}
