#include "FileIcon.h"

#include <QMimeDatabase>

QString iconForFile(const QString& name) {
    const auto type = QMimeDatabase().mimeTypeForFile(name, QMimeDatabase::MatchExtension);
    const auto family = type.name().section('/', 0, 0);
    if (family == "image")
        return QStringLiteral("photo");
    if (family == "video")
        return QStringLiteral("film");
    if (family == "audio")
        return QStringLiteral("music.note");
    if (type.inherits("application/pdf"))
        return QStringLiteral("doc.richtext");
    return type.inherits("text/plain") ? QStringLiteral("doc.text") : QStringLiteral("doc");
}

FileIcon::FileIcon(QQuickItem* parent)
    : IconPicture(parent) {
    setName(iconForFile({}));
}

void FileIcon::setFileName(const QString& changed) {
    if (changed == fileName)
        return;
    fileName = changed;
    setName(iconForFile(fileName));
    Q_EMIT fileNameChanged();
}

#include "moc_FileIcon.cpp"
