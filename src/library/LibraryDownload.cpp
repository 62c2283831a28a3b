#include "LibraryDownload.h"

#include "Files.h"
#include "LibraryFile.h"

#include <cerrno>

namespace {

QString newPlace() {
    // Delete copies that were left behind by a crash.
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
