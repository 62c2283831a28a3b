#include "PictureCache.h"

#include "ConnectionErrors.h"
#include "Files.h"
#include "MediaFiles.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QMimeDatabase>
#include <QScopeGuard>

namespace {

constexpr qsizetype memoryLimit = 16 << 20;
constexpr qint64 diskLimit = 100 << 20;
constexpr qint64 maxPictureSize = 32 << 20;

QString folder() {
    return Files::caches() + '/' + bundleIdentifier + "/pictures";
}

bool isVideo(const QString& file) {
    return QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension).name().startsWith("video/");
}

/// Deletes the pictures that were downloaded first, until the others are within the limit.
void trim(const QString& folder) {
    qint64 size = 0;
    for (const auto& file : QDir(folder).entryInfoList(QDir::Files, QDir::Time)) {
        size += file.size();
        if (size > diskLimit)
            QFile::remove(file.filePath());
    }
}

} // namespace

PictureCache::PictureCache()
    : pictures(memoryLimit) {
    QThreadPool::globalInstance()->start([folder = folder()] { trim(folder); });
}

/// Downloads remove themselves from `fetches` when they end. Empty it before it is destroyed.
PictureCache::~PictureCache() {
    const auto ended = std::exchange(fetches, {});
}

PictureCache& PictureCache::shared() {
    static std::unique_ptr<PictureCache> program;
    if (!program) {
        program = std::make_unique<PictureCache>();
        // Connections have to end while the application still exists.
        qAddPostRoutine([] { program.reset(); });
    }
    return *program;
}

QImage PictureCache::cached(const QUrl& url, const PictureForm& form) const {
    return pictures.cached(url.toString(), form);
}

QString PictureCache::fileOf(const QUrl& url) {
    return url.isLocalFile() ? url.toLocalFile() : folder() + '/' + Files::hashedName(url.toString());
}

Task<QImage> PictureCache::load(QUrl url, PictureForm form) {
    const auto file = fileOf(url);
    const auto read = [file, form] { return ::read(PictureReader(file), form); };
    auto picture = co_await onPictureThread(read);
    if (picture.isNull() && !url.isLocalFile()) {
        auto& known = fetches[url];
        if (!known)
            known = SharedTask(fetch(url, file));
        const auto fetching = known;
        co_await fetching.value();
        picture = co_await onPictureThread(read);
    }
    if (picture.isNull() && url.isLocalFile() && isVideo(file)) {
        const auto poster = co_await readPoster(file);
        picture = co_await onPictureThread([poster, form] { return shaped(poster.picture, form); });
    }
    if (picture.isNull())
        throw TransportFailure(TransportFailure::Reason::badAnswer);
    pictures.insert(url.toString(), form, picture);
    co_return picture;
}

Task<std::monostate> PictureCache::recall(QUrl url, PictureForm form) {
    const auto picture = co_await onPictureThread([file = fileOf(url), form] {
        return QFile::exists(file) ? ::read(PictureReader(file), form) : QImage();
    });
    if (!picture.isNull())
        pictures.insert(url.toString(), form, picture);
    co_return {};
}

Task<std::monostate> PictureCache::fetch(QUrl url, QString file) {
    const auto done = qScopeGuard([&] { fetches.erase(url); });
    Files::makeFolder(QFileInfo(file).path());
    const auto answer = co_await session.send({.url = url, .downloadTo = file, .limit = maxPictureSize});
    requireReachable(answer.status);
    if (answer.status != 200)
        throw TransportFailure(TransportFailure::Reason::cannotLoad);
    co_return {};
}
