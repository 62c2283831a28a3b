#include "Attachment.h"

#include "APIRequest.h"
#include "Files.h"

#include <QFile>
#include <QFileInfo>
#include <QMimeDatabase>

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

bool isOfFamily(const Attachment& attachment, const QString& family) {
    return !attachment.fileContentType &&
           QMimeDatabase()
               .mimeTypeForFile(attachment.url.toLocalFile(), QMimeDatabase::MatchExtension)
               .name()
               .startsWith(family + '/');
}

void copyFile(const QString& from, const QString& to) {
    QFile source(from);
    if (!source.copy(to))
        throw FileFailure(to, EIO);
}

} // namespace

bool Attachment::isImage() const {
    return isOfFamily(*this, "image");
}

bool Attachment::isVideo() const {
    return isOfFamily(*this, "video");
}

Attachment Attachment::copy(const QUrl& url, const Copy& options) {
    const auto source = url.toLocalFile();
    const bool asFile = options.fileContentType.has_value();
    APIRequest::validateUpload(source, asFile);
    Attachment attachment{.recordedSeconds = options.duration, .fileContentType = options.fileContentType};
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

void Attachment::discardOwnedFile() const {
    const auto file = url.toLocalFile();
    try {
        if (QFileInfo(file).path() == copyFolder(id))
            Files::remove(copyFolder(id));
        else if (file == ownFolder() + "/Screenshot-" + idText(id) + ".png" ||
                 file == ownFolder() + "/Voice-" + idText(id) + ".m4a")
            Files::remove(file);
    } catch (const FileFailure&) {
        // What stays behind does no harm.
    }
}
