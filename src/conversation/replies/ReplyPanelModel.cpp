#include "ReplyPanelModel.h"

#include "ChatHistory.h"
#include "MessageLists.h"
#include "ReplyThreads.h"

void ReplyPanelModel::begin() {
    answers.setBinding([this] {
        QStringList ids;
        for (const auto& message : room->history.loaded().messages)
            if (message->parentId == messageId.value() && message->visible() && !message->recalled())
                ids += message->messageId;
        return ids;
    });
}

void ReplyPanelModel::load() {
    if (keptPassages.empty())
        keptPassages = room->history.openPassages();
    const auto message = room->get<ReplyThreads>().parent(messageId);
    if (!message) {
        loading.cancel();
        Q_EMIT ended();
        return;
    }
    listChange.observe([this] {
        room->get<MessageLists>().revision.value();
        answers.value();
    });
    showParent();
    loading.restart([this, message = *message] { return fetch(*message); });
}

void ReplyPanelModel::showParent() {
    std::vector<MessageSummary> rows;
    parentChange.observe([&] {
        if (const auto message = room->get<ReplyThreads>().parent(messageId))
            rows.push_back(MessageSummary::of(**message));
    });
    if (rows.empty())
        Q_EMIT ended();
    else
        parent.set(std::move(rows));
}

Task<> ReplyPanelModel::fetch(ChatMessage message) {
    auto page = co_await room->get<ReplyThreads>().replies(message);
    known = std::move(page.replies);
    showReplies();
    hasMore = page.hasMore;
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
