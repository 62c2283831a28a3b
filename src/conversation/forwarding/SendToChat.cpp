#include "SendToChat.h"

#include "ChatDeliveryQueue.h"
#include "ChatDestination.h"
#include "Inbox.h"
#include "Membership.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "RecentForwards.h"

void sendToChat(ChatStore& store, const QString& chat, std::vector<Outgoing> message,
                const UserAction& userAction) {
    const auto row = store.inbox.row(chat);
    if (!row || !row->visible() || !store.session.token())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto conversation = store.conversation(*row);
    if (const auto reason = conversation->membership.postingRestriction())
        throw NetworkError::serverError(*reason);
    conversation->outbox.add(std::move(message));
    store.session.get<ChatDeliveryQueue>().deliver(conversation);
    store.session.get<RecentForwards>().remember({chat});
    if (!userAction.isLatest())
        return;
    store.select(*row);
    store.session.get<ChatDestination>().open(chat);
}
