#include "LibraryFile.h"

#include "DownloadName.h"
#include "FoldedText.h"

#include <QCoreApplication>

QString LibraryFile::name() const {
    return downloadName({.name = filename, .mediaType = contentType},
                        QCoreApplication::translate("LibraryFile", "File"));
}

QString LibraryFile::path() const {
    return "/media/" + id.toString(QUuid::WithoutBraces).toLower();
}

bool LibraryFile::matches(const QString& query) const {
    const auto searched = foldedForSearch(query);
    return foldedForSearch(name()).contains(searched) ||
           foldedForSearch(savedByDisplayName).contains(searched);
}

#include "moc_LibraryFile.cpp"
