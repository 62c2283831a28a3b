#include "SavedPostModel.h"

#include "APIRequest.h"
#include "BegunWork.h"
#include "SendToChat.h"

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

/// The message says nothing itself.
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
