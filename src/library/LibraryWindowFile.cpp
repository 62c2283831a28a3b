#include "LibraryWindowFile.h"

#include "FileLibrary.h"
#include "LibraryDownload.h"

LibraryWindowFile::LibraryWindowFile(LibraryFile file, Session session)
    : FileForChats(std::move(session))
    , file(std::move(file)) {}

Task<QString> LibraryWindowFile::exported() {
    if (!download)
        download = co_await FileLibrary::download(file, session);
    co_return download->path();
}

FileForChats::Copy LibraryWindowFile::copy() const {
    return [file = file, session = session] { return FileLibrary::attachment(file, session); };
}

#include "moc_LibraryWindowFile.cpp"
