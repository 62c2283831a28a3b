#include "SavedPostModel.h"

#include "APIRequest.h"
#include "PendingWork.h"
#include "QuotedPosts.h"
#include "SendToChat.h"

void SavedPostModel::remove() {
    removing.begin([this] { return unsave(); });
}

Task<> SavedPostModel::unsave() {
    const auto session = store->session;
    const QUuid id(post.value());
    // The list of saved posts is also notified if this view has been deleted.
    co_await session.get<PendingWork>().finish([session, id]() -> Task<> {
        co_await session.perform(
            APIRequest("/posts/" + id.toString(QUuid::WithoutBraces) + "/bookmark", HTTPMethod::delete_));
        Q_EMIT session.get<QuotedPosts>().saveRemoved(id);
    });
}

/// Sends a message without a text, which only shares the post.
void SavedPostModel::send(const QString& chat) {
    Outgoing message;
    message.quotedPost = QUuid(post.value());
    try {
        sendToChat(*store.value(), chat, {message});
    } catch (const std::exception& failure) {
        restriction = describe(failure);
        return;
    }
    Q_EMIT sent();
}

#include "moc_SavedPostModel.cpp"
