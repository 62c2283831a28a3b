#include "FileKind.h"

#include <QSet>

namespace {

// These sets contain exact types, because the first part of a type says little about its risk: scripts can be
// "text/…", PostScript "image/…" and playlists "audio/…", and Java programs count as archives.

const QSet<QString> media{"image/png",
                          "image/jpeg",
                          "image/gif",
                          "image/webp",
                          "image/bmp",
                          "image/tiff",
                          "image/heif",
                          "image/avif",
                          "image/jxl",
                          "image/jp2",
                          "image/vnd.microsoft.icon",
                          "image/vnd.adobe.photoshop",
                          "image/x-xcf",
                          "image/x-adobe-dng",
                          "image/x-canon-cr2",
                          "image/x-canon-cr3",
                          "image/x-fuji-raf",
                          "image/x-nikon-nef",
                          "image/x-olympus-orf",
                          "image/x-panasonic-rw2",
                          "image/x-sony-arw",
                          "audio/mpeg",
                          "audio/mp4",
                          "audio/x-m4b",
                          "audio/aac",
                          "audio/flac",
                          "audio/ogg",
                          "audio/x-flac+ogg",
                          "audio/x-opus+ogg",
                          "audio/x-speex+ogg",
                          "audio/x-vorbis+ogg",
                          "audio/x-wav",
                          "audio/x-aiff",
                          "audio/x-matroska",
                          "audio/AMR",
                          "audio/AMR-WB",
                          "audio/midi",
                          "video/mp4",
                          "video/quicktime",
                          "video/webm",
                          "video/x-matroska",
                          "video/3gpp",
                          "video/3gpp2",
                          "video/x-msvideo",
                          "video/mpeg",
                          "video/mp2t",
                          "video/ogg",
                          "video/x-theora+ogg"};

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

const QSet<QString> shown{"image/png",        "image/apng",        "image/jpeg",         "image/gif",
                          "image/webp",       "image/heif",        "image/avif",         "audio/mpeg",
                          "audio/mp2",        "audio/mp4",         "audio/x-m4b",        "audio/x-m4r",
                          "audio/aac",        "audio/flac",        "audio/ogg",          "audio/x-flac+ogg",
                          "audio/x-opus+ogg", "audio/x-speex+ogg", "audio/x-vorbis+ogg", "audio/x-wav",
                          "audio/x-matroska", "audio/AMR",         "audio/AMR-WB"};

bool isMedia(const QString& type) {
    return type.startsWith("image/") || type.startsWith("audio/") || type.startsWith("video/");
}

} // namespace

bool FileKind::needsOtherProgram(const QString& mediaType) {
    return (mediaType.startsWith("image/") || mediaType.startsWith("audio/")) && !shown.contains(mediaType);
}

bool FileKind::isHarmless(const QString& mediaType) {
    return media.contains(mediaType) || texts.contains(mediaType) || documents.contains(mediaType);
}

bool FileKind::mayName(const QString& mediaType) {
    return isMedia(mediaType) || texts.contains(mediaType) || documents.contains(mediaType) ||
           archives.contains(mediaType);
}
