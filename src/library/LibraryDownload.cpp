#include "LibraryDownload.h"

#include "Files.h"
#include "LibraryFile.h"

#include <cerrno>

namespace {

QString newPlace() {
    // What a crash has left behind belongs to nobody.
    static const auto folder = [] {
        const auto path = Files::caches() + '/' + bundleIdentifier + "/library";
        Files::remove(path);
        return path;
    }();
    Files::makeFolder(folder);
    return folder + "/XXXXXX";
}

} // namespace

LibraryDownload::LibraryDownload(const LibraryFile& file)
    : folder(newPlace())
    , place(folder.filePath(file.name())) {
    if (!folder.isValid())
        throw FileFailure(folder.path(), errno);
}
