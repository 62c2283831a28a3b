#include "AskReplies.h"

#include "ChatDeliveryQueue.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "Membership.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "ReadingPositions.h"

AskReplies::AskReplies(MacSession session)
    : SessionPart(std::move(session))
    , links(this->session.account.id) {
    auto& news = this->session.get<ChatNews>();
    connect(&news, &ChatNews::messagesHeld, this,
            [this](const QString& room, const std::vector<SharedMessage>& messages) {
                links.observe(messages, room);
            });
    connect(&news, &ChatNews::pageCame, this,
            [this](const QString& room, const HistoryPage& page, bool older) {
                links.reconcile(page, room, older);
            });
    connect(&news, &ChatNews::messageGone, this,
            [this](const QString& room, const QString& message) { links.removePrompt(message, room); });
    connect(&news, &ChatNews::historyReset, this, [this](const QString& room) { links.clear(room); });
    connect(&news, &ChatNews::sendDiscarded, this, [this](const QString& send) { links.forget(send); });
}

void AskReplies::ask(Outgoing question, const Chat& chat) {
    if (!session.token() || chat.type != u"direct" || !chat.visible() || !question.askingVyn ||
        question.askingVyn != chat.assistantId)
        throw NetworkError(NetworkError::Kind::unavailable);
    auto& store = session.get<ChatStore>();
    const auto room = store.conversation(chat);
    if (const auto restriction = room->membership.postingRestriction())
        throw NetworkError::serverError(*restriction);
    store.inbox.insert(chat);
    store.inbox.hidden.show(chat.conversationId);
    room->outbox.add({std::move(question)});
    store.deliveryQueue.deliver(room);
    session.get<ReadingPositions>().set(chat.conversationId, std::nullopt);
    store.select(chat);
    store.askedChat = chat.conversationId;
}

Task<std::shared_ptr<Conversation>> AskReplies::replyDestination(QString id) {
    auto& store = session.get<ChatStore>();
    if (const auto known = store.inbox.row(id))
        co_return store.conversation(*known);
    if (const auto open = store.retainedRoom(id))
        co_return open;
    std::vector<Chat> found;
    try {
        found = co_await lookupInboxRows(session, {id});
    } catch (const std::exception&) {
        co_return nullptr;
    }
    if (found.empty() || !session.token())
        co_return nullptr;
    co_return store.conversation(store.inbox.row(id).value_or(found.front()));
}

#include "moc_AskReplies.cpp"
