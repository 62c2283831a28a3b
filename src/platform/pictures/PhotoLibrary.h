#pragma once

#include "Observed.h"
#include "Task.h"

#include <QFileSystemWatcher>
#include <QUrl>
#include <vector>

/// A photo or video of the person's own.
struct LibraryPhoto {
    QString path;
    /// When it was last changed: cameras and programs write a picture once.
    qint64 milliseconds = 0;
    bool isVideo = false;
    bool operator==(const LibraryPhoto&) const = default;
};

/// The newest photos and videos in the desktop's folders for them, also while new ones come.
class PhotoLibrary : public QObject {
    Q_OBJECT
    using Photos = std::vector<LibraryPhoto>;
    /// The newest first.
    DERIVED(Photos, newest)
    /// Nothing is known yet.
    DERIVED(bool, loading)

public:
    static QStringList standardFolders();
    explicit PhotoLibrary(int most, QStringList folders = standardFolders());

    /// What shows the photo at a size of up to 256 pixels: a picture that the desktop has made before, else
    /// the photo itself. None for a video that the desktop has no picture of.
    static Task<QUrl> thumbnail(LibraryPhoto photo);

private:
    Task<> readSoon();
    Task<> read();

    int most;
    QStringList folders;
    QFileSystemWatcher watcher;
    /// A change is about to be looked at.
    bool isStale = false;
    RunningTask reading;
    TaskScope scope;
};
