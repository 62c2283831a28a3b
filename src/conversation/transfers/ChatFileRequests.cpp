#include "ChatFileRequests.h"

#include "ArtifactLink.h"
#include "ChatDeliveryQueue.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "Membership.h"
#include "MessageActions.h"
#include "MessageDocuments.h"
#include "NetworkError.h"
#include "Outbox.h"

#include <QScopeGuard>
#include <algorithm>
#include <ranges>

namespace {

using Kind = ChatFileRequests::State::Kind;

} // namespace

std::optional<ChatFileRequests::State> ChatFileRequests::stored(const ChatFileRequest& request) const {
    const auto& known = requests.value();
    const auto found = known.find(request);
    return found == known.end() ? std::nullopt : std::optional(found->second);
}

void ChatFileRequests::store(const ChatFileRequest& request, const std::optional<State>& state) {
    auto next = requests.value();
    if (state)
        next.insert_or_assign(request, *state);
    else
        next.erase(request);
    requests = std::move(next);
}

const ChatMessage* ChatFileRequests::sentAs(const QString& send) const {
    for (const auto& message : conversation.history.loaded().messages | std::views::reverse)
        if (message->isOwn(conversation.accountID()) &&
            message->sendID().value_or(QString()).compare(send, Qt::CaseInsensitive) == 0)
            return &*message;
    return nullptr;
}

std::optional<ChatFileRequests::State> ChatFileRequests::state(const ChatFileRequest& request) const {
    const auto known = stored(request);
    const auto& sends = conversation.outbox.sends();
    if (!known) {
        // The file may have been requested before the program was restarted.
        const auto asked = std::ranges::find_if(sends, [&](const Outgoing& send) {
            return send.draft.parentId == request.message && send.draft.text.endsWith(request.prompt());
        });
        return asked == sends.end() ? std::nullopt
                                    : std::optional(State{.kind = Kind::queued, .id = asked->id()});
    }
    if (known->kind != Kind::queued)
        return known;
    if (!conversation.outbox.confirmed.value().contains(known->id))
        return conversation.outbox.find(known->id) ? known : std::nullopt;
    const auto* const message = known->recipient ? nullptr : sentAs(known->id);
    if (!message)
        return known;
    return State{.kind = message->wakeSuppressionReason ? Kind::failed : Kind::requested};
}

std::optional<QString> ChatFileRequests::pendingReceipt(const ChatFileRequest& request) const {
    const auto known = stored(request);
    if (!known || known->kind != Kind::queued || !known->recipient ||
        !conversation.outbox.confirmed.value().contains(known->id))
        return std::nullopt;
    const auto* const message = sentAs(known->id);
    return message ? std::optional(message->messageId) : std::nullopt;
}

// Checking whether the agent has received the request

void ChatFileRequests::check(const ChatFileRequest& request) {
    scope.start(checkReceipt(request));
}

Task<> ChatFileRequests::checkReceipt(ChatFileRequest request) {
    auto asked = stored(request);
    if (asked && asked->kind == Kind::queued)
        asked->id = pendingReceipt(request).value_or(QString());
    if (!asked || (asked->kind != Kind::queued && asked->kind != Kind::recheck) || asked->id.isEmpty())
        co_return;
    asked->kind = Kind::recheck;
    store(request, State{.kind = Kind::checking});
    auto answer = *asked;
    try {
        answer = stateAfter(
            co_await conversation.session.read<ChatMessage>({"/messages/" + pathSegment(asked->id)}), *asked);
    } catch (const std::exception&) {
        // The check can be repeated.
    }
    store(request, answer);
    if (answer.kind == Kind::failed)
        conversation.get<MessageActions>().error = tr("The request didn’t reach this Vyn.");
}

ChatFileRequests::State ChatFileRequests::stateAfter(const ChatMessage& message, const State& asked) const {
    if (!conversation.session.token() || message.messageId != asked.id ||
        message.conversationId != conversation.id() || !message.isOwn(conversation.accountID()))
        return asked;
    const auto mentions = message.mentions.value_or(std::vector<ChatMessage::Mention>());
    const bool isMentioned = std::ranges::any_of(mentions, [&](const ChatMessage::Mention& mention) {
        return mention.userId == asked.recipient->userId;
    });
    const auto deliveries = message.metadata && message.metadata->agentDelivery
                                ? *message.metadata->agentDelivery
                                : MessageMetadata::AgentDeliveries();
    const auto delivery = deliveries.find(asked.recipient->assistantId);
    const auto status = delivery == deliveries.end() ? std::nullopt : delivery->second.status;
    if (message.wakeSuppressionReason || !isMentioned)
        return {.kind = Kind::failed};
    if (status == u"held" || status == u"delivering")
        return asked;
    return {.kind = status == u"delivered" ? Kind::requested : Kind::failed};
}

// Requesting a file

bool ChatFileRequests::isCurrent(const ChatMessage& source) const {
    if (!conversation.session.token() || conversation.membership.postingRestriction() ||
        !conversation.session.get<ChatStore>().isOpen(conversation) ||
        source.conversationId != conversation.id() || !source.isVyn() || !source.visible() ||
        source.recalled())
        return false;
    const auto loaded = conversation.history.loadedMessage(source.messageId);
    return loaded && (*loaded)->content == source.content;
}

void ChatFileRequests::sendRequest(const ChatFileRequest& request, const ChatMessage& source) {
    if (!isCurrent(source) || request.message != source.messageId)
        return;
    const auto& blocks = conversation.get<MessageDocuments>().documentFor(bubbleText(source)).blocks;
    const bool isNamed = std::ranges::any_of(blocks, [&](const MarkdownBlock& block) {
        const auto* const file = std::get_if<ComputerFileReference>(&block.content);
        return file && file->path == request.path;
    });
    const auto known = state(request);
    if (!isNamed || (known && !known->isOpen()))
        return;
    if (known && known->kind == Kind::recheck) {
        check(request);
        return;
    }
    store(request, State{.kind = Kind::resolving});
    scope.start(send(request, source));
}

Task<> ChatFileRequests::send(ChatFileRequest request, ChatMessage source) {
    const auto end = qScopeGuard([&] {
        if (const auto left = stored(request); left && left->kind == Kind::resolving)
            store(request, std::nullopt);
    });
    try {
        const auto chat = conversation.chat.value();
        std::optional<std::vector<ChatFileRequest::Participant>> group;
        if (chat.type == u"group")
            group =
                co_await conversation.session.read<std::optional<std::vector<ChatFileRequest::Participant>>>(
                    {"/conversations/" + pathSegment(conversation.id()) + "/agents"});
        if (!isCurrent(source))
            co_return;
        const auto agent = source.author.assistant ? source.author.assistant->id : std::nullopt;
        if (chat.type == u"direct" && chat.assistantId && agent && chat.assistantId != agent)
            throw NetworkError(NetworkError::Kind::unavailable);
        const auto [draft, recipient] = request.draft(source, group);
        store(request, State{.kind = Kind::queued, .id = draft.requestID, .recipient = recipient});
        conversation.outbox.add({{.draft = draft}});
        conversation.session.get<ChatDeliveryQueue>().deliver(conversation.shared_from_this());
    } catch (const std::exception&) {
        if (isCurrent(source))
            conversation.get<MessageActions>().error = tr("Couldn’t request this file.");
    }
}

#include "moc_ChatFileRequests.cpp"
