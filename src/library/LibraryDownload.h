#pragma once

#include <QTemporaryDir>

struct LibraryFile;

/// A temporary copy of a library file, which other users can't read. It is deleted together with this object.
class LibraryDownload {
public:
    /// Creates the folder, but not the file itself. Throws if that isn't possible.
    explicit LibraryDownload(const LibraryFile& file);

    const QString& path() const { return place; }

private:
    const QTemporaryDir folder;
    const QString place;
};
