#include "ReplyPanelModel.h"

#include "ChatHistory.h"
#include "MessageLists.h"
#include "ReplyThreads.h"

ReplyPanelModel::ReplyPanelModel() {
    loading = true;
}

void ReplyPanelModel::load() {
    if (held.empty())
        held = room->history.openPassages();
    const auto message = room->get<ReplyThreads>().parent(messageId);
    if (!message) {
        running.reset();
        Q_EMIT ended();
        return;
    }
    listChange.follow([this] { room->get<MessageLists>().revision.value(); });
    showParent();
    loading = true;
    error = QString();
    running.reset();
    running = scope.start(fetch(**message));
}

void ReplyPanelModel::showParent() {
    std::optional<SharedMessage> message;
    parentChange.follow([&] { message = room->get<ReplyThreads>().parent(messageId); });
    if (message)
        parent.set({MessageSummary::of(**message)});
    else
        Q_EMIT ended();
}

Task<> ReplyPanelModel::fetch(ChatMessage message) {
    try {
        const auto page = co_await room->get<ReplyThreads>().replies(message);
        std::vector<MessageSummary> rows;
        for (const auto& reply : page.replies)
            rows.push_back(MessageSummary::of(reply));
        replies.set(std::move(rows));
        hasMore = page.hasMore;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    loading = false;
}

#include "moc_ReplyPanelModel.cpp"
