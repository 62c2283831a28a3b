#pragma once

#include "FileForChats.h"
#include "LibraryFile.h"

class LibraryDownload;

/// A file of the library, to be dragged out of its list.
class LibraryWindowFile : public FileForChats {
    Q_OBJECT
public:
    LibraryWindowFile(LibraryFile file, Session session);

    Task<QString> exported() override;

private:
    Copy copy() const override;

    const LibraryFile file;
    /// Other programs may still read it after the drag.
    std::shared_ptr<LibraryDownload> download;
};
