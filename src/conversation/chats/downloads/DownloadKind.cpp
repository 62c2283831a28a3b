#include "DownloadKind.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QStringList>

DownloadKind downloadKindOf(const QString& file) {
    static const QStringList videos{"mov", "mp4", "m4v", "webm", "mkv", "3gp", "avi", "poster"};
    const QFileInfo info(file);
    if (QFileInfo(info.path()).suffix() == u"files")
        return DownloadKind::files;
    if (info.suffix() == u"m4a")
        return DownloadKind::audio;
    return videos.contains(info.suffix()) ? DownloadKind::videos : DownloadKind::photos;
}

QString titleOf(DownloadKind kind) {
    const auto text = [](const char* source) { return QCoreApplication::translate("DownloadKind", source); };
    switch (kind) {
    case DownloadKind::photos:
        return text("Photos");
    case DownloadKind::videos:
        return text("Videos");
    case DownloadKind::audio:
        return text("Voice messages");
    case DownloadKind::files:
        return text("Files");
    }
    Q_UNREACHABLE();
}
