#include "FileKind.h"

#include <QSet>

namespace {

/// Scripts, markup with scripts in it and much else count as kinds of plain text, and Java programs as
/// archives: so names are compared, not families.
const QSet<QString> texts{"text/plain", "text/markdown",   "text/csv", "text/tab-separated-values",
                          "text/x-log", "application/rtf", "text/rtf"};

const QSet<QString> documents{"application/pdf",
                              "application/msword",
                              "application/vnd.ms-excel",
                              "application/vnd.ms-powerpoint",
                              "application/vnd.oasis.opendocument.text",
                              "application/vnd.oasis.opendocument.spreadsheet",
                              "application/vnd.oasis.opendocument.presentation",
                              "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
                              "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
                              "application/vnd.openxmlformats-officedocument.presentationml.presentation"};

const QSet<QString> archives{"application/zip",
                             "application/gzip",
                             "application/x-tar",
                             "application/x-compressed-tar",
                             "application/x-bzip-compressed-tar",
                             "application/x-xz-compressed-tar",
                             "application/x-bzip",
                             "application/x-xz",
                             "application/zstd",
                             "application/x-7z-compressed",
                             "application/vnd.rar"};

bool isMedia(const QString& type) {
    return type.startsWith("image/") || type.startsWith("audio/") || type.startsWith("video/");
}

} // namespace

bool FileKind::isDrawing(const QString& mediaType) {
    return mediaType.startsWith("image/svg");
}

bool FileKind::isHarmless(const QString& mediaType) {
    return (isMedia(mediaType) && !isDrawing(mediaType)) || texts.contains(mediaType) ||
           documents.contains(mediaType);
}

bool FileKind::mayName(const QString& mediaType) {
    return isMedia(mediaType) || texts.contains(mediaType) || documents.contains(mediaType) ||
           archives.contains(mediaType);
}
