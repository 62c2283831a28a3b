#include "ReplyThreads.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "MessageLists.h"
#include "NetworkError.h"

#include <algorithm>

std::vector<ChatMessage> MessageReplies::to(const ChatMessage& parent) const {
    std::vector<ChatMessage> kept;
    QSet<QString> known{parent.messageId};
    for (const auto& reply : replies) {
        const bool answers = reply.conversationId == parent.conversationId &&
                             reply.parentId == parent.messageId && reply.sequenceId > parent.sequenceId;
        if (!answers || !reply.visible() || reply.recalled() || known.contains(reply.messageId))
            continue;
        known.insert(reply.messageId);
        kept.push_back(reply);
    }
    std::ranges::stable_sort(kept, {}, &ChatMessage::sequenceId);
    return kept;
}

std::optional<SharedMessage> ReplyThreads::parent(const QString& id) const {
    const auto message = conversation.accessDenied ? std::nullopt : conversation.history.loadedMessage(id);
    return message && conversation.get<MessageLists>().isReadable(**message) ? message : std::nullopt;
}

Task<MessageReplies> ReplyThreads::replies(ChatMessage parent) {
    const auto& lists = conversation.get<MessageLists>();
    if (conversation.accessDenied || !lists.isReadable(parent))
        throw NetworkError(NetworkError::Kind::unavailable);
    // The response may still contain messages that are recalled or removed during the request.
    QSet<QString> withdrawn;
    const QObject listener;
    connect(&conversation.history, &ChatHistory::withdrawn, &listener,
            [&](const QString& id) { withdrawn.insert(id); });
    auto page = co_await conversation.read<MessageReplies>(
        APIRequest("/conversations/" + pathSegment(conversation.id()) + "/messages/" +
                       pathSegment(parent.messageId) + "/replies",
                   HTTPMethod::get, Parameters{{"limit", "100"}}));
    if (!lists.isReadable(parent))
        throw NetworkError(NetworkError::Kind::unavailable);
    page.replies = page.to(parent);
    std::erase_if(page.replies,
                  [&](const ChatMessage& reply) { return withdrawn.contains(reply.messageId); });
    co_return page;
}
