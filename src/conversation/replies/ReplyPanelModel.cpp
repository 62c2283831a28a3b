#include "ReplyPanelModel.h"

#include "ChatHistory.h"
#include "MessageLists.h"
#include "ReplyThreads.h"

void ReplyPanelModel::begin() {
    answers.setBinding([this] {
        QStringList ids;
        for (const auto& message : conversation->history.loaded().messages)
            if (message->parentId == messageId.value() && message->visible() && !message->recalled())
                ids += message->messageId;
        return ids;
    });
}

void ReplyPanelModel::load() {
    if (keptPassages.empty())
        keptPassages = conversation->history.openPassages();
    if (!conversation->get<ReplyThreads>().parent(messageId)) {
        loading.cancel();
        Q_EMIT ended();
        return;
    }
    listChange.observe([this] {
        conversation->get<MessageLists>().revision.value();
        answers.value();
    });
    showParent();
    // This only restarts the waiting: a load that is already running continues.
    loading.restart([this] { return reloads.now(); });
}

void ReplyPanelModel::showParent() {
    std::vector<MessageSummary> rows;
    parentChange.observe([&] {
        if (const auto message = conversation->get<ReplyThreads>().parent(messageId))
            rows.push_back(MessageSummary::of(**message));
    });
    if (rows.empty())
        Q_EMIT ended();
    else
        parent.set(std::move(rows));
}

Task<> ReplyPanelModel::fetch() {
    const auto message = conversation->get<ReplyThreads>().parent(messageId);
    // `showParent` closes the panel.
    if (!message)
        co_return;
    auto page = co_await conversation->get<ReplyThreads>().replies(**message);
    known = std::move(page.replies);
    showReplies();
    hasMore = page.hasMore;
    loaded = true;
}

void ReplyPanelModel::showReplies() {
    std::vector<MessageSummary> rows;
    dates.observe([&] {
        for (const auto& reply : known)
            rows.push_back(MessageSummary::of(reply));
    });
    replies.set(std::move(rows));
}

#include "moc_ReplyPanelModel.cpp"
