#include "APIRequest.h"
#include "Conversation.h"
#include "HistoryPassage.h"
#include "NetworkError.h"

#include <algorithm>

// History outside of what is held, and what an inbox row says of it.

std::optional<SharedMessage> Conversation::loadedMessage(const QString& id) const {
    const auto find = [&](const History& history) -> std::optional<SharedMessage> {
        for (const auto& message : history.messages)
            if (message->messageId == id)
                return message;
        return std::nullopt;
    };
    if (auto held = find(history()))
        return held;
    for (const auto& passage : openPassages())
        if (auto held = find(passage->history()))
            return held;
    return std::nullopt;
}

std::vector<SharedMessage> Conversation::loadedRows() const {
    auto loaded = displayedMessages();
    const auto open = openPassages();
    if (open.empty())
        return loaded;
    QSet<QString> known;
    for (const auto& message : loaded)
        known.insert(message->messageId);
    for (const auto& passage : open) {
        for (const auto& message : passage->rows()) {
            if (known.contains(message->messageId))
                continue;
            known.insert(message->messageId);
            loaded.push_back(message);
        }
    }
    std::ranges::stable_sort(loaded, {}, [](const SharedMessage& message) { return message->sequenceId; });
    return loaded;
}

Task<HistoryPage> Conversation::browseHistory(QString before, int limit) {
    const auto revision = quoteRevision.value();
    const auto check = [&] {
        checkCancelled();
        if (!session.token() || accessDenied || quoteRevision.value() != revision)
            throw Cancelled();
    };
    check();
    HistoryPage page;
    try {
        page = co_await session.read<HistoryPage>(APIRequest::history(id(), before, limit));
    } catch (const NetworkError& error) {
        if (error.kind == NetworkError::Kind::unavailable) {
            check();
            denyAccess();
        }
        throw;
    }
    check();
    if (!history().changedMembership(page.historyMembershipId) &&
        history().cleared >= page.historyClearedSeq.value_or(0))
        co_return page;

    if (history().membership && !page.historyMembershipId) {
        denyAccess();
    } else {
        const bool rejoined = history().changedMembership(page.historyMembershipId);
        auto row = chat.value();
        row.historyMembershipId = page.historyMembershipId;
        row.historyClearedSeq = page.historyClearedSeq;
        updateFromInbox(row);
        if (rejoined)
            scope.start(load({}));
    }
    throw NetworkError(NetworkError::Kind::unavailable);
}

void Conversation::updateFromInbox(const Chat& row) {
    const auto& known = chat.value().historyMembershipId;
    if (row.historyMembershipId && (history().changedMembership(row.historyMembershipId) ||
                                    (known && known != row.historyMembershipId))) {
        const HistoryPage page{.historyClearedSeq = row.historyClearedSeq,
                               .historyMembershipId = row.historyMembershipId};
        historySync.discardSnapshot();
        resetMembership(page);
        History fresh;
        fresh.apply(page, row.conversationId, false);
        setHistory(std::move(fresh));
    } else {
        const auto cleared =
            std::max(chat.value().historyClearedSeq.value_or(0), row.historyClearedSeq.value_or(0));
        if (history().cleared < cleared && (!initial || !history().messages.empty()))
            applyClear(history().clearPage(cleared));
    }
    chat = row;
}
