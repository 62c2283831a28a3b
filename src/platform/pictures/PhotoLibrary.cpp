#include "PhotoLibrary.h"

#include "Clock.h"
#include "Worker.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QHash>
#include <QImage>
#include <QMimeDatabase>
#include <QScopeGuard>
#include <QStandardPaths>
#include <algorithm>
#include <atomic>
#include <glib.h>

namespace {

struct Found {
    std::vector<LibraryPhoto> photos;
    QStringList folders;
};

/// Searches folders for the newest photos. It removes older ones while it searches, so that the folders may
/// contain any number of files.
class Search {
public:
    Search(qsizetype maximum, const std::atomic<bool>& isWanted)
        : maximum(maximum)
        , isWanted(isWanted) {}

    Found in(const QStringList& folders) {
        for (const auto& folder : folders)
            go(folder);
        shorten();
        return std::move(found);
    }

private:
    void go(const QString& folder) {
        // The maximum number of folders that are watched for changes. The system's limit is shared by all
        // programs.
        constexpr qsizetype maxFolders = 500;
        if (!QFileInfo(folder).isDir())
            return;
        found.folders << folder;
        QDirIterator entries(folder, QDir::Files | QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks,
                             QDirIterator::Subdirectories);
        while (entries.hasNext() && isWanted) {
            const auto entry = entries.nextFileInfo();
            if (!entry.isDir())
                take(entry);
            else if (found.folders.size() < maxFolders)
                found.folders << entry.filePath();
        }
    }

    void take(const QFileInfo& file) {
        const auto family = familyOf(file.suffix().toLower());
        if (family.isEmpty())
            return;
        found.photos.push_back({.path = file.filePath(),
                                .milliseconds = file.lastModified().toMSecsSinceEpoch(),
                                .isVideo = family == u"video"});
        if (qsizetype(found.photos.size()) > 20 * maximum)
            shorten();
    }

    void shorten() {
        std::ranges::sort(found.photos, std::ranges::greater(), [](const LibraryPhoto& photo) {
            return std::pair(photo.milliseconds, photo.path);
        });
        if (qsizetype(found.photos.size()) > maximum)
            found.photos.resize(size_t(maximum));
    }

    /// Returns "image", "video" or nothing.
    QString familyOf(const QString& extension) {
        const auto known = families.constFind(extension);
        if (known != families.constEnd())
            return *known;
        const auto type = database.mimeTypeForFile("a." + extension, QMimeDatabase::MatchExtension).name();
        const auto family = type.section(u'/', 0, 0);
        // SVG files aren't photos.
        const bool counts = (family == u"image" && !type.startsWith("image/svg")) || family == u"video";
        return families[extension] = counts ? family : QString();
    }

    qsizetype maximum;
    const std::atomic<bool>& isWanted;
    Found found;
    QHash<QString, QString> families;
    QMimeDatabase database;
};

/// Returns the path of a file's thumbnail, which the desktop's programs share.
QString desktopThumbnail(const LibraryPhoto& photo) {
    const std::unique_ptr<char, decltype(&g_free)> address(
        g_filename_to_uri(QFile::encodeName(photo.path).constData(), nullptr, nullptr), &g_free);
    const auto name = QCryptographicHash::hash(address.get(), QCryptographicHash::Md5).toHex();
    return QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + "/thumbnails/large/" +
           name + ".png";
}

} // namespace

QStringList PhotoLibrary::standardFolders() {
    QStringList folders{QStandardPaths::writableLocation(QStandardPaths::PicturesLocation),
                        QStandardPaths::writableLocation(QStandardPaths::MoviesLocation)};
    // If there is no such folder, the desktop returns the home folder.
    folders.removeAll(QDir::homePath());
    folders.removeDuplicates();
    return folders;
}

PhotoLibrary::PhotoLibrary(int maximum, QStringList folders)
    : maximum(maximum)
    , folders(std::move(folders)) {
    loading = true;
    connect(&watcher, &QFileSystemWatcher::directoryChanged, this, [this] {
        if (!std::exchange(isStale, true))
            scope.start(readSoon());
    });
    reading = scope.start(read());
}

/// Combines changes, because importing photos from a camera causes many of them. The list also updates during
/// the import.
Task<> PhotoLibrary::readSoon() {
    co_await sleepFor(300ms);
    isStale = false;
    reading.reset();
    reading = scope.start(read());
}

Task<> PhotoLibrary::read() {
    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    const auto end = qScopeGuard([isWanted] { *isWanted = false; });
    const auto found = co_await inBackground(
        [maximum = maximum, folders = folders, isWanted] { return Search(maximum, *isWanted).in(folders); });
    if (const auto watched = watcher.directories(); !watched.isEmpty())
        watcher.removePaths(watched);
    if (!found.folders.isEmpty())
        watcher.addPaths(found.folders);
    newest = found.photos;
    loading = false;
}

Task<QUrl> PhotoLibrary::thumbnail(LibraryPhoto photo) {
    const auto made = co_await inBackground([photo] {
        const auto path = desktopThumbnail(photo);
        const auto made = QImage(path, "PNG").text("Thumb::MTime");
        const bool isFresh = made.section(u'.', 0, 0).toLongLong() == photo.milliseconds / 1000;
        return isFresh ? path : QString();
    });
    if (!made.isEmpty())
        co_return QUrl::fromLocalFile(made);
    co_return photo.isVideo ? QUrl() : QUrl::fromLocalFile(photo.path);
}

#include "moc_PhotoLibrary.cpp"
