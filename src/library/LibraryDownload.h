#pragma once

#include <QTemporaryDir>

struct LibraryFile;

/// A copy of a library file on this computer, for its owner only. It goes with this object.
class LibraryDownload {
public:
    /// Nothing stands at the path yet. Throws where no folder can be made.
    explicit LibraryDownload(const LibraryFile& file);

    const QString& path() const { return place; }

private:
    const QTemporaryDir folder;
    const QString place;
};
