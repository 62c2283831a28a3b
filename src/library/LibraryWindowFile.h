#pragma once

#include "FileForChats.h"
#include "LibraryFile.h"

class LibraryDownload;

/// A file of the library that can be dragged out of its list.
class LibraryWindowFile : public FileForChats {
    Q_OBJECT
public:
    LibraryWindowFile(LibraryFile file, Session session);

    Task<QString> exported() override;

private:
    Copy copy() const override;

    const LibraryFile file;
    /// Kept after the drag, because other programs may still be reading the file.
    std::shared_ptr<LibraryDownload> download;
};
