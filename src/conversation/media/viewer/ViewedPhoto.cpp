#include "ViewedPhoto.h"

#include "FailedDownloads.h"
#include "MediaCache.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "PictureReader.h"
#include "PictureThreads.h"

namespace {

/// All current graphics cards support this size, and such a picture takes a quarter of a gigabyte.
constexpr QSize maxSize(8192, 8192);

} // namespace

ViewedPhoto::ViewedPhoto() {
    conversation.onChange(this, &ViewedPhoto::begin);
    media.onChange(this, &ViewedPhoto::begin);
    space.onChange(this, &ViewedPhoto::refine);
}

ViewedPhoto::~ViewedPhoto() = default;

std::optional<ChatMediaItem> ViewedPhoto::item() const {
    if (!conversation.value() || media.value().isMissing())
        return std::nullopt;
    return conversation->get<MediaItems>().newest(media);
}

void ViewedPhoto::begin() {
    disconnect(renewal);
    disconnect(reconnecting);
    const auto photo = item();
    if (!photo)
        return;
    renewal = connect(&conversation->get<MediaItems>(), &MediaItems::changed, this, &ViewedPhoto::follow);
    reconnecting =
        connect(&conversation->get<FailedDownloads>(), &FailedDownloads::reconnected, this, [this] {
            if (failed)
                retry();
        });
    if (!loaded)
        picture = QVariant::fromValue(conversation->get<MediaPreviews>().cached(*photo));
    failed = false;
    refine();
}

/// Tries again after a failure if the photo has a new address.
void ViewedPhoto::follow() {
    if (!failed || item()->url == refused)
        return;
    failed = false;
    refine();
}

/// Returns whether more pixels of the photo wouldn't be visible.
bool ViewedPhoto::isSharp() const {
    const auto shown = picture.value().value<QImage>().size();
    const bool isWhole = shown.width() < readFor.width() && shown.height() < readFor.height();
    const auto wanted = space.value().toSize().boundedTo(maxSize);
    return isWhole || readFor.expandedTo(wanted) == readFor;
}

void ViewedPhoto::refine() {
    const auto wanted = space.value().toSize().boundedTo(maxSize);
    const bool isComing = loading.isRunning() && loadingFor.expandedTo(wanted) == loadingFor;
    if (!item() || failed || wanted.isEmpty() || isComing || (loaded && isSharp()))
        return;
    load(false);
}

void ViewedPhoto::retry() {
    failed = false;
    load(true);
}

void ViewedPhoto::load(bool again) {
    const auto wanted = space.value().toSize();
    // Load more than necessary, because people often zoom in several steps.
    loadingFor = (loaded ? wanted * 3 / 2 : wanted).boundedTo(maxSize);
    loading.reset();
    loading = scope.start(read(*item(), loadingFor, again));
}

Task<> ViewedPhoto::read(ChatMediaItem photo, QSize bound, bool again) {
    const auto chat = conversation->shared_from_this();
    while (!loaded || readFor != bound) {
        try {
            const auto read = co_await chat->get<MediaPreviews>().original(photo, {bound, again});
            picture = QVariant::fromValue(read);
            readFor = bound;
            loaded = true;
        } catch (const Interrupted&) {
            // All downloads were stopped, but this one is still being looked at.
        } catch (const std::exception&) {
            refused = photo.url;
            failed = !loaded;
            co_return;
        }
    }
    const auto file = chat->get<MediaCache>().destination(photo.part);
    moving = co_await onPictureThread([file] { return PictureReader(file).count() > 1; });
}

#include "moc_ViewedPhoto.cpp"
