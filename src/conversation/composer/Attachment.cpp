#include "Attachment.h"

#include "APIRequest.h"
#include "FileKind.h"
#include "Files.h"
#include "NetworkError.h"
#include "PhotoEncoding.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QImage>
#include <QMimeDatabase>
#include <filesystem>
#include <system_error>

namespace {

QString ownFolder() {
    return Files::applicationSupport() + '/' + bundleIdentifier + "/Drafts";
}

QString idText(const QUuid& id) {
    return id.toString(QUuid::WithoutBraces).toUpper();
}

QString copyFolder(const QUuid& id) {
    return ownFolder() + "/Forward-" + idText(id);
}

QString pictureFile(const QUuid& id) {
    return ownFolder() + "/Screenshot-" + idText(id) + ".png";
}

QString typeOf(const QString& file) {
    return QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension).name();
}

bool isOfFamily(const Attachment& attachment, const QString& family) {
    return !attachment.fileContentType && typeOf(attachment.url.toLocalFile()).startsWith(family + '/');
}

/// Empty when it can't be made.
QByteArray pngOf(const QImage& picture) {
    QByteArray png;
    QBuffer buffer(&png);
    return picture.save(&buffer, "PNG") ? png : QByteArray();
}

void copyFile(const QString& from, const QString& to) {
    std::error_code error;
    if (!std::filesystem::copy_file(QFile::encodeName(from).toStdString(),
                                    QFile::encodeName(to).toStdString(), error))
        throw FileFailure(to, error.value());
}

} // namespace

bool Attachment::isImage() const {
    return isOfFamily(*this, "image");
}

bool Attachment::isVideo() const {
    return isOfFamily(*this, "video");
}

bool Attachment::canEditPhoto() const {
    return isImage() && !url.fileName().endsWith(".gif", Qt::CaseInsensitive);
}

Attachment Attachment::copy(const QUrl& url, const Copy& options) {
    const auto source = url.toLocalFile();
    Attachment attachment{.recordedSeconds = options.duration, .fileContentType = options.fileContentType};
    if (const auto type = typeOf(source); !attachment.fileContentType && FileKind::isDrawing(type))
        attachment.fileContentType = type;
    const bool asFile = attachment.fileContentType.has_value();
    APIRequest::validateUpload(source, asFile);
    const auto folder = copyFolder(attachment.id);
    const auto target = folder + '/' + QFileInfo(source).fileName();
    Files::makeFolder(folder);
    try {
        copyFile(QFileInfo(source).canonicalFilePath(), target);
        APIRequest::validateUpload(target, asFile);
    } catch (...) {
        attachment.url = QUrl::fromLocalFile(target);
        attachment.discardOwnedFile();
        throw;
    }
    attachment.url = QUrl::fromLocalFile(target);
    return attachment;
}

Attachment Attachment::pasted(const QImage& picture) {
    const auto png = pngOf(picture);
    if (png.isEmpty())
        throw NetworkError::serverError(
            QCoreApplication::translate("Attachment", "This image could not be pasted."));
    Attachment attachment;
    const auto file = pictureFile(attachment.id);
    Files::makeFolder(ownFolder());
    Files::write(file, png);
    attachment.url = QUrl::fromLocalFile(file);
    return attachment;
}

Attachment Attachment::edited(const QImage& picture) {
    Attachment attachment;
    const auto folder = copyFolder(attachment.id);
    const auto keep = [&](const QString& name, const QByteArray& content) {
        const auto file = folder + '/' + name;
        attachment.url = QUrl::fromLocalFile(file);
        Files::write(file, content);
        APIRequest::validateUpload(file, false);
    };
    Files::makeFolder(folder);
    try {
        try {
            keep("Edited.png", pngOf(picture));
        } catch (const NetworkError&) {
            Files::remove(attachment.url.toLocalFile());
            keep("Edited.jpg", PhotoEncoding::jpeg(picture, 0.9));
        }
    } catch (...) {
        attachment.discardOwnedFile();
        throw;
    }
    return attachment;
}

void Attachment::discardOwnedFile() const {
    const auto file = url.toLocalFile();
    try {
        if (QFileInfo(file).path() == copyFolder(id))
            Files::remove(copyFolder(id));
        else if (file == pictureFile(id) || file == ownFolder() + "/Voice-" + idText(id) + ".m4a")
            Files::remove(file);
    } catch (const FileFailure&) {
        // What stays behind does no harm.
    }
}
