#include "SavedPostModel.h"

#include "APIRequest.h"
#include "BegunWork.h"
#include "ChatDeliveryQueue.h"
#include "ChatDestination.h"
#include "Inbox.h"
#include "Membership.h"
#include "Outbox.h"
#include "RecentForwards.h"

void SavedPostModel::remove() {
    removing.begin([this] { return takeAway(); });
}

Task<> SavedPostModel::takeAway() {
    const auto session = store->session;
    const APIRequest request("/posts/" + QUuid(post.value()).toString(QUuid::WithoutBraces) + "/bookmark",
                             HTTPMethod::delete_);
    co_await session.get<BegunWork>().finish([session, request] { return session.perform(request); });
    Q_EMIT removed();
}

/// The message says nothing itself, and leaves what is written in that chat alone.
void SavedPostModel::send(const QString& chat) {
    const auto row = store->inbox.row(chat);
    if (!row || !store->session.token())
        return;
    store->select(*row);
    const auto room = store->retainedRoom(chat);
    if (!room)
        return;
    if (const auto reason = room->membership.postingRestriction()) {
        restriction = *reason;
        return;
    }
    Outgoing message;
    message.quotedPost = QUuid(post.value());
    room->outbox.add({message});
    store->session.get<ChatDeliveryQueue>().deliver(room);
    store->session.get<RecentForwards>().remember({chat});
    Q_EMIT sent();
    store->session.get<ChatDestination>().open(chat);
}

#include "moc_SavedPostModel.cpp"
