#include "ReplyPanelModel.h"

#include "ChatHistory.h"
#include "MessageLists.h"
#include "ReplyThreads.h"

void ReplyPanelModel::begin() {
    answers.setBinding([this] {
        QStringList ids;
        for (const auto& message : room->history.held().messages)
            if (message->parentId == messageId.value() && message->visible() && !message->recalled())
                ids += message->messageId;
        return ids;
    });
}

void ReplyPanelModel::load() {
    if (held.empty())
        held = room->history.openPassages();
    const auto message = room->get<ReplyThreads>().parent(messageId);
    if (!message) {
        loading.cancel();
        Q_EMIT ended();
        return;
    }
    listChange.follow([this] {
        room->get<MessageLists>().revision.value();
        answers.value();
    });
    showParent();
    loading.restart([this, message = *message] { return fetch(*message); });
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
    const auto page = co_await room->get<ReplyThreads>().replies(message);
    std::vector<MessageSummary> rows;
    for (const auto& reply : page.replies)
        rows.push_back(MessageSummary::of(reply));
    replies.set(std::move(rows));
    hasMore = page.hasMore;
}

#include "moc_ReplyPanelModel.cpp"
