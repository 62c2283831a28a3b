#include "MediaCache.h"

#include "DownloadLifetime.h"
#include "DownloadName.h"
#include "Files.h"
#include "MessagePart.h"
#include "NetworkError.h"
#include "RecentChats.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>

QString saveName(const MessagePart& part) {
    return downloadName({.name = part.label(),
                         .mediaType = part.mimeType,
                         .url = part.mediaURL(),
                         .video = part.type == u"video"},
                        MediaCache::tr("Attachment"));
}

QString MediaCache::place(const MessagePart& part) const {
    const auto cache = RecentChats::of(room.session);
    return cache ? cache->mediaFile(room.id(), part.mediaKey(), "files") + '/' + saveName(part) : QString();
}

std::optional<QUrl> MediaCache::source(const MessagePart& part) const {
    if (part.status == u"deleted" || part.status == u"unavailable" || part.mediaKey().isEmpty())
        return std::nullopt;
    if (const auto address = part.mediaURL())
        return address;
    // What was fetched in time is still there.
    const auto file = part.expired() ? place(part) : QString();
    return QFile::exists(file) ? std::optional(QUrl::fromLocalFile(file)) : std::nullopt;
}

Task<QString> MediaCache::localFile(MessagePart part) {
    const auto from = source(part);
    const auto file = place(part);
    if (!from || file.isEmpty())
        throw NetworkError(NetworkError::Kind::unavailable);
    if (!QFile::exists(file)) {
        Files::makeFolder(QFileInfo(file).path());
        const auto answer = co_await http.send({.url = *from, .downloadTo = file});
        const auto cache = RecentChats::of(room.session);
        if (answer.status != 200 || !cache)
            throw NetworkError(NetworkError::Kind::unavailable);
        cache->scheduleMediaTrim();
    }
    // Those that nobody has used for long go first.
    if (QFile used(file); used.open(QIODevice::ReadWrite))
        used.setFileTime(QDateTime::currentDateTime(), QFileDevice::FileModificationTime);
    DownloadLifetime::record(file, part);
    co_return file;
}

#include "moc_MediaCache.cpp"
