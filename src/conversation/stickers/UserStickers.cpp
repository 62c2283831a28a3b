#include "UserStickers.h"

#include "APIRequest.h"
#include "ChatDeliveryQueue.h"
#include "ChatMessage.h"
#include "FileChooser.h"
#include "LostReply.h"
#include "Membership.h"
#include "MessageActions.h"
#include "MessageSticker.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "PictureThreads.h"
#include "StickerPNG.h"

#include <QScopeGuard>
#include <QStandardPaths>

namespace {

struct StickerList {
    std::vector<UserSticker> items;
};
BOOST_DESCRIBE_STRUCT(StickerList, (), (items))

} // namespace

UserStickers::UserStickers(Session session)
    : SessionPart(std::move(session)) {}

QString UserStickers::url(const QUuid& sticker) const {
    const int row = items.count > 0 ? items.indexOf(sticker) : -1;
    return row < 0 ? QString() : items.at(row).url;
}

void UserStickers::remember(std::function<Task<>()> work, bool isLoad) {
    retryTask = std::move(work);
    isLoadAgain = isLoad;
    canRetry = true;
}

void UserStickers::forget() {
    retryTask = nullptr;
    canRetry = false;
    error = QString();
}

Task<> UserStickers::load() {
    if (isLoadAgain && retryTask) {
        retryTask = nullptr;
        canRetry = false;
    }
    const int own = ++loads;
    try {
        auto list = co_await session.read<StickerList>(APIRequest("/me/stickers", HTTPMethod::get));
        if (own != loads)
            co_return;
        items.set(std::move(list.items));
        if (!canRetry)
            error = QString();
    } catch (const std::exception& failure) {
        // Don't replace the error of a change that was started in the meantime.
        if (own != loads || busy || canRetry)
            co_return;
        error = describe(failure);
        remember([this] { return load(); }, true);
    }
}

Task<> UserStickers::insert(APIRequest request) {
    forget();
    std::exception_ptr refusal;
    try {
        const auto added = co_await session.read<UserSticker>(request);
        std::vector list{added};
        for (int row = 0; row < items.rowCount(); ++row)
            list.push_back(items.at(row));
        items.set(std::move(list));
    } catch (const std::exception& failure) {
        refusal = std::current_exception();
        if (request.method == HTTPMethod::post && isOutage(failure))
            remember([this, request] { return upload(request); });
    }
    if (refusal)
        std::rethrow_exception(refusal);
    co_await load();
}

Task<> UserStickers::upload(APIRequest request) {
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    try {
        co_await insert(request);
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

Task<> UserStickers::save(ChatMessage message) {
    const auto part = sticker(message);
    if (busy || !part || !part->mediaURL())
        throw NetworkError(NetworkError::Kind::unavailable);
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    co_await insert(
        APIRequest("/me/stickers/from-message/" + pathSegment(message.messageId), HTTPMethod::put));
}

Task<> UserStickers::add(QString file) {
    if (busy)
        co_return;
    forget();
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    try {
        const auto png = co_await onPictureThread([file] { return stickerPNG(file); });
        auto request =
            APIRequest("/me/stickers", HTTPMethod::post).multipart("sticker.png", "image/png", png);
        // Lets the service recognize a repeated upload.
        (*request.headers)["Idempotency-Key"] = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
        co_await insert(std::move(request));
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

Task<> UserStickers::remove(QUuid sticker) {
    if (busy)
        co_return;
    forget();
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    try {
        co_await session.perform(APIRequest(
            "/me/stickers/" + sticker.toString(QUuid::WithoutBraces).toUpper(), HTTPMethod::delete_));
    } catch (const std::exception& failure) {
        // If the sticker doesn't exist any more, an earlier request has removed it, and only the response was
        // lost.
        if (!NetworkError::is(failure, NetworkError::Kind::unavailable)) {
            error = describe(failure);
            if (isOutage(failure))
                remember([this, sticker] { return remove(sticker); });
            co_return;
        }
    }
    std::vector<UserSticker> left;
    for (int row = 0; row < items.rowCount(); ++row)
        if (items.at(row).stickerId != sticker)
            left.push_back(items.at(row));
    items.set(std::move(left));
    co_await load();
}

Task<> UserStickers::retry() {
    if (busy || !retryTask)
        co_return;
    const auto work = retryTask;
    forget();
    co_await work();
}

void UserStickers::saveInBackground(const ChatMessage& message, Conversation& conversation) {
    scope.start([this, message, chat = conversation.shared_from_this()]() -> Task<> {
        try {
            co_await save(message);
        } catch (const std::exception& failure) {
            chat->get<MessageActions>().error = describe(failure);
        }
    });
}

void UserStickers::refresh() {
    scope.start(load());
}

void UserStickers::choosePhoto() {
    scope.start(choose({.title = tr("Photos"),
                        .button = tr("Add"),
                        .folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation),
                        .filters = {FileChoice::photos()}}));
}

void UserStickers::chooseFile() {
    scope.start(
        choose({.title = tr("Choose Image"), .button = tr("Add"), .filters = {FileChoice::photos()}}));
}

Task<> UserStickers::choose(FileChoice choice) {
    QList<QUrl> chosen;
    try {
        chosen = co_await chooseFiles(std::move(choice));
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    if (!chosen.isEmpty() && session.token())
        co_await add(chosen.front().toLocalFile());
}

void UserStickers::removeSticker(const QUuid& sticker) {
    scope.start(remove(sticker));
}

void UserStickers::tryAgain() {
    scope.start(retry());
}

bool UserStickers::send(const QUuid& sticker, Conversation* conversation) {
    if (!session.token() || !conversation->session.token() ||
        conversation->accountID() != session.account.id || conversation->membership.postingRestriction() ||
        !contains(sticker))
        return false;
    Outgoing send;
    send.stickerId = sticker;
    conversation->outbox.add({send});
    session.get<ChatDeliveryQueue>().deliver(conversation->shared_from_this());
    return true;
}

#include "moc_UserStickers.cpp"
