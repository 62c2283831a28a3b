#pragma once

#include "Observed.h"
#include "Task.h"

#include <QFileSystemWatcher>
#include <QUrl>
#include <vector>

/// A photo or video on the person's computer.
struct LibraryPhoto {
    QString path;
    /// The time of the last change. For most photos, that is when they were taken.
    qint64 milliseconds = 0;
    bool isVideo = false;
    bool operator==(const LibraryPhoto&) const = default;
};

/// The newest photos and videos in the desktop's folders for them. The list updates when files are added.
class PhotoLibrary : public QObject {
    Q_OBJECT
    using Photos = std::vector<LibraryPhoto>;
    /// The newest first.
    DERIVED(Photos, newest)
    /// True until the folders have been read for the first time.
    DERIVED(bool, loading)

public:
    static QStringList standardFolders();
    explicit PhotoLibrary(int maximum, QStringList folders = standardFolders());

    /// Returns a picture for showing the photo in up to 256 pixels: the desktop's thumbnail, or the photo
    /// itself. Returns an empty address for a video without a thumbnail.
    static Task<QUrl> thumbnail(LibraryPhoto photo);

private:
    Task<> readSoon();
    Task<> read();

    int maximum;
    QStringList folders;
    QFileSystemWatcher watcher;
    /// A change has been noticed, but the folders haven't been read again.
    bool isStale = false;
    RunningTask reading;
    TaskScope scope;
};
