#include "MediaPreviews.h"

#include "MediaCache.h"
#include "MediaFiles.h"
#include "MediaSize.h"
#include "NetworkError.h"
#include "PictureCache.h"
#include "PictureReader.h"
#include "PictureThreads.h"
#include "RecentChats.h"
#include "RecentDownloads.h"
#include "VideoStart.h"

#include <QBuffer>
#include <QFile>
#include <QFileInfo>

namespace {

constexpr QSize previewRoom(720, 720);
constexpr qsizetype memory = 32 << 20;
/// At most this many pictures are kept, however small they are.
constexpr int maximum = 24;
constexpr qsizetype drawnMemory = 8 << 20;

QByteArray jpeg(const QImage& picture) {
    QByteArray content;
    QBuffer buffer(&content);
    buffer.open(QBuffer::WriteOnly);
    picture.save(&buffer, "jpeg");
    return content;
}

DownloadKind kindOf(const ChatMediaItem& item) {
    return item.isVideo() ? DownloadKind::videos : DownloadKind::photos;
}

} // namespace

MediaPreviews::MediaPreviews(Conversation& conversation)
    : ChatPart(conversation)
    , media(conversation.get<MediaCache>())
    , pictures(memory)
    , drawn(drawnMemory) {
    connect(&media, &MediaCache::stopped, this, &MediaPreviews::stop);
    connect(&media, &MediaCache::cleared, this, [this] {
        release();
        sent.clear();
        sizes.clear();
    });
}

void MediaPreviews::release() {
    pictures.clear();
    drawn.clear();
}

QImage MediaPreviews::cached(const ChatMediaItem& item) const {
    const auto* picture = pictures.object(item.key());
    return picture ? picture->shown() : QImage();
}

QImage MediaPreviews::cached(const ChatMediaItem& item, const PictureForm& form) const {
    const auto picture = drawn.cached(item.key(), form);
    const auto file = picture.isNull() ? sent.find(item.key()) : sent.end();
    return file == sent.end() ? picture : PictureCache::shared().cached(*file, form);
}

std::optional<QSizeF> MediaPreviews::size(const ChatMediaItem& item) const {
    reshaped.value();
    const auto found = sizes.find(item.key());
    return found == sizes.end() ? std::nullopt : std::optional(*found);
}

Task<QImage> MediaPreviews::preview(ChatMediaItem item) {
    if (!RecentChats::of(conversation.session) || !media.source(item.part))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto known = cached(item);
    co_return known.isNull() ? co_await share(item, item.isVideo() ? readPoster(item) : readPhoto(item))
                             : known;
}

Task<QImage> MediaPreviews::preview(ChatMediaItem item, PictureForm form) {
    const auto picture = co_await preview(item);
    const auto shaped = co_await onPictureThread([=] { return ::shaped(picture, form); });
    drawn.insert(item.key(), form, shaped);
    co_return shaped;
}

void MediaPreviews::keepSent(const MessagePart& part, const QString& file) {
    sent[part.mediaKey()] = QUrl::fromLocalFile(file);
    media.keepSent(part, file);
}

void MediaPreviews::setSize(const ChatMediaItem& item, const QSizeF& size) {
    const auto before = displaySize(item.part, maximumMediaSize, this->size(item));
    sizes[item.key()] = size;
    if (displaySize(item.part, maximumMediaSize, size) != before)
        reshaped = reshaped + 1;
}

Task<QImage> MediaPreviews::share(ChatMediaItem item, Task<QImage> work) {
    const auto key = item.key();
    const auto kind = kindOf(item);
    const int known = media.revision(kind);
    std::erase_if(making, [](const auto& entry) { return entry.second.picture.expired(); });
    auto task = making[key].picture.lock();
    if (!task) {
        task = std::make_shared<const SharedTask<QImage>>(std::move(work));
        making[key] = {kind, task};
    }
    const auto picture = co_await task->value();
    if (media.revision(kind) != known || !RecentChats::of(conversation.session))
        throw Interrupted();
    if (const auto first = cached(item); !first.isNull())
        co_return first;
    pictures.insert(key, new CachedPicture(picture), std::max(picture.sizeInBytes(), memory / maximum));
    setSize(item, picture.size());
    co_return picture;
}

void MediaPreviews::stop(DownloadKind kind) {
    std::erase_if(making, [&](const auto& entry) {
        const auto picture = entry.second.kind == kind ? entry.second.picture.lock() : nullptr;
        if (picture)
            picture->cancel();
        return picture != nullptr;
    });
}

Task<QImage> MediaPreviews::read(ChatMediaItem item, QString file, QSize room) {
    const bool isSticker = item.part.stickerId.has_value();
    const auto picture = co_await onPictureThread([=] {
        const auto content = PictureReader(file).read(room);
        return isSticker ? content : onOpaqueBackground(content);
    });
    if (picture.isNull())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return picture;
}

Task<QImage> MediaPreviews::readPhoto(ChatMediaItem item) {
    if (!QFile::exists(media.destination(item.part))) {
        try {
            co_return co_await read(item, co_await media.thumbnail(item.part), previewRoom);
        } catch (const std::exception&) {
            // Use the photo itself.
        }
    }
    co_return co_await read(item, co_await media.localFile(item.part), previewRoom);
}

Task<QImage> MediaPreviews::original(ChatMediaItem photo, Original options) {
    const int known = media.revision(DownloadKind::photos);
    auto file = co_await media.localFile(photo.part);
    QImage picture;
    try {
        picture = co_await read(photo, file, options.room);
    } catch (const NetworkError&) {
        if (!options.downloadAgain || !photo.part.mediaURL())
            throw;
    }
    if (picture.isNull()) {
        QFile::remove(file);
        picture = co_await read(photo, co_await media.localFile(photo.part), options.room);
    }
    if (media.revision(DownloadKind::photos) != known || !RecentChats::of(conversation.session))
        throw Interrupted();
    co_return picture;
}

Task<QImage> MediaPreviews::readPoster(ChatMediaItem item) {
    const int known = media.revision(DownloadKind::videos);
    const auto account = RecentChats::of(conversation.session);
    const auto file = account->mediaFile(conversation.id(), item.key(), "poster");
    if (QFile::exists(file)) {
        try {
            co_return co_await read(item, file, previewRoom);
        } catch (const NetworkError&) {
            // If the stored poster is damaged, create it again.
        }
    }
    const auto picture = co_await firstPicture(item);
    if (QFile::exists(file) || media.revision(DownloadKind::videos) != known ||
        !RecentChats::of(conversation.session))
        co_return picture;
    co_await inBackground([picture, file] {
        try {
            Files::makeFolder(QFileInfo(file).path());
            Files::writeCache(file, jpeg(picture));
        } catch (const FileFailure&) {
            // The poster will be created again next time.
        }
    });
    conversation.session.get<RecentDownloads>().scheduleTrim();
    co_return picture;
}

Task<QImage> MediaPreviews::firstPicture(ChatMediaItem item) {
    const auto account = RecentChats::of(conversation.session);
    if (!account)
        co_return QImage();
    const auto movie = media.destination(item.part);
    if (QFile::exists(movie))
        co_return (co_await ::readPoster(movie)).picture;
    try {
        co_return co_await read(item, co_await media.thumbnail(item.part), previewRoom);
    } catch (const std::exception&) {
        // Many services have no thumbnails.
    }
    try {
        co_return co_await readVideoStart(item.url, *account);
    } catch (const std::exception&) {
        // The service doesn't support range requests, or the file can't be decoded from its beginning and
        // end.
    }
    co_return (co_await ::readPoster(co_await media.localFile(item.part))).picture;
}

Task<> MediaPreviews::prepareNeighbors(int index, std::vector<ChatMediaItem> items) {
    const int known = media.revision(DownloadKind::photos);
    const auto account = RecentChats::of(conversation.session);
    for (const int neighbor : {index + 1, index - 1}) {
        if (media.revision(DownloadKind::photos) != known || !account ||
            !RecentChats::of(conversation.session))
            co_return;
        if (neighbor < 0 || neighbor >= int(items.size()))
            continue;
        const auto& item = items[size_t(neighbor)];
        if (item.isVideo() || !cached(item).isNull() || !media.source(item.part))
            continue;
        const auto small = account->mediaFile(conversation.id(), item.key(), "thumb");
        const auto file = QFile::exists(small) ? small : media.destination(item.part);
        if (!QFile::exists(file))
            continue;
        try {
            co_await share(item, read(item, file, previewRoom));
        } catch (const std::exception&) {
            // The error is reported when the photo itself is opened.
        }
    }
}

#include "moc_MediaPreviews.cpp"
