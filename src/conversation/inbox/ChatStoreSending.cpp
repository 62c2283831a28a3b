#include "ChatAlertAction.h"
#include "ChatStore.h"
#include "InboxLookup.h"
#include "NetworkError.h"

// Messages that are put into a chat, from its screen and from outside.

void ChatStore::submit(const std::shared_ptr<Conversation>& chat) {
    if (chat->enqueue())
        deliveryQueue.deliver(chat);
}

void ChatStore::signalTyping(const QString& chat, bool active) {
    scope.start(events.typing(chat, active));
}

void ChatStore::retrySend(const Conversation& chat, const QString& send) {
    if (const auto room = retainedRoom(chat.id()))
        scope.start(deliveryQueue.retryAfterCheckingDelivery(room, send));
}

void ChatStore::discardSend(Conversation& chat, const QString& send) {
    chat.discard(send);
    // The next one can go now.
    if (const auto room = retainedRoom(chat.id()))
        deliveryQueue.deliver(room);
}

void ChatStore::ask(Outgoing question, const Chat& chat) {
    if (!session.token() || chat.type != u"direct" || !chat.visible() || !question.askingVyn ||
        question.askingVyn != chat.assistantId)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto room = conversation(chat);
    if (const auto restriction = room->postingRestriction())
        throw NetworkError::serverError(*restriction);
    insertRow(chat);
    hidden.show(chat.conversationId);
    room->editOutbox([&](std::vector<Outgoing>& outbox) { outbox.push_back(std::move(question)); });
    deliveryQueue.deliver(room);
    readingPositions.set(chat.conversationId, std::nullopt);
    select(chat);
    askedChat = chat.conversationId;
}

Task<std::shared_ptr<Conversation>> ChatStore::replyDestination(QString id) {
    if (const auto known = row(id))
        co_return conversation(*known);
    if (const auto open = retainedRoom(id))
        co_return open;
    std::vector<Chat> found;
    try {
        found = co_await lookupInboxRows(session, {id});
    } catch (const std::exception&) {
        co_return nullptr;
    }
    if (found.empty() || !session.token())
        co_return nullptr;
    co_return conversation(row(id).value_or(found.front()));
}

void ChatStore::respond(const ChatAlertAction& action) {
    if (!session.token() || action.account != session.account.id)
        return;
    if (action.reply) {
        const auto room = conversation(row(action.room).value_or(action.snapshot));
        const Outgoing reply{.draft = {.text = *action.reply}};
        room->editOutbox([&](std::vector<Outgoing>& outbox) { outbox.push_back(reply); });
        deliveryQueue.deliver(room);
        scope.start(showFailedReply(room, reply.id()));
    }
    marks.mark(action.room, false);
    markRead(
        {.chat = action.room, .message = action.message, .fromAlert = true, .snapshot = action.snapshot});
}

Task<> ChatStore::showFailedReply(std::shared_ptr<Conversation> room, QString reply) {
    co_await deliveryQueue.finishDelivery(room->id());
    const auto& outbox = room->outbox();
    const auto left = std::ranges::find(outbox, reply, &Outgoing::id);
    if (session.token() && left != outbox.end() && !left->accepted)
        Q_EMIT replyFailed(room->id());
}
