#include "MediaPicture.h"

#include "ChatDownloads.h"
#include "FailedDownloads.h"
#include "LostReply.h"
#include "MediaCache.h"
#include "MediaPreviews.h"
#include "MessageReloads.h"
#include "NetworkError.h"

#include <QFile>

MediaPicture::MediaPicture(QQuickItem* parent)
    : LoadedPicture(parent) {
    conversation.onChange(this, &MediaPicture::load);
    media.onChange(this, &MediaPicture::load);
    failed.onChange(this, &MediaPicture::followFailure);
    downloading.setBinding([this] {
        const auto shown = item();
        return shown && conversation->get<ChatDownloads>().active(shown->key());
    });
}

MediaPicture::~MediaPicture() = default;

std::optional<ChatMediaItem> MediaPicture::item() const {
    return conversation.value() && !media.value().isMissing() ? std::optional(media.value()) : std::nullopt;
}

/// After a failure, loads the picture again when the connection is back.
void MediaPicture::followFailure() {
    disconnect(reconnecting);
    if (failed && item())
        reconnecting = connect(&conversation->get<FailedDownloads>(), &FailedDownloads::reconnected, this,
                               &MediaPicture::load);
}

void MediaPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    LoadedPicture::itemChange(change, data);
    if (change == ItemVisibleHasChanged && data.boolValue && failed && item() &&
        !conversation->get<FailedDownloads>().has(item()->part))
        load();
}

void MediaPicture::retry() {
    const auto shown = item();
    if (!shown)
        return;
    conversation->get<FailedDownloads>().remove(shown->part);
    retries.start(renew(conversation->shared_from_this(), shown->id.message));
}

Task<> MediaPicture::renew(std::shared_ptr<Conversation> chat, QString message) {
    // The address of the picture may have changed.
    co_await chat->get<MessageReloads>().reload(message);
    load();
}

bool MediaPicture::isSet() const {
    return item() || LoadedPicture::isSet();
}

QImage MediaPicture::cached(const PictureForm& form) const {
    const auto shown = item();
    return shown ? conversation->get<MediaPreviews>().cached(*shown, form) : LoadedPicture::cached(form);
}

Task<QImage> MediaPicture::read(PictureForm form) {
    const auto shown = item();
    if (!shown)
        co_return co_await LoadedPicture::read(form);
    const auto chat = conversation->shared_from_this();
    auto& missing = chat->get<FailedDownloads>();
    if (missing.has(shown->part))
        throw NetworkError(NetworkError::Kind::unavailable);
    while (true) {
        try {
            co_return co_await chat->get<MediaPreviews>().preview(*shown, form);
        } catch (const Interrupted&) {
            // All downloads were stopped, but this one is still in view.
        } catch (const std::exception& failure) {
            // After an outage, `LoadedPicture` tries again.
            if (!isOutage(failure))
                missing.add(shown->part);
            throw;
        }
    }
}

Task<QString> MediaPicture::moving() {
    const auto shown = item();
    if (!shown)
        co_return co_await LoadedPicture::moving();
    const auto chat = conversation->shared_from_this();
    auto& files = chat->get<MediaCache>();
    // Previews of the service aren't animated, so the original is needed.
    if (shown->part.mimeType == u"image/gif")
        co_return co_await files.localFile(shown->part);
    co_return shown->isVideo() ? QString() : files.destination(shown->part);
}

#include "moc_MediaPicture.cpp"
