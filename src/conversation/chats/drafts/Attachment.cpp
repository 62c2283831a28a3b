#include "Attachment.h"

#include "ConversationRequests.h"
#include "FileKind.h"
#include "Files.h"
#include "KeyValueStore.h"
#include "NetworkError.h"
#include "PhotoEncoding.h"
#include "Task.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QImage>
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

QString pictureFile(const QUuid& id, const QString& format) {
    return ownFolder() + "/Screenshot-" + idText(id) + '.' + format;
}

QString recordingFile(const QUuid& id) {
    return ownFolder() + "/Voice-" + idText(id) + ".m4a";
}

QString typeOf(const QString& file) {
    return QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension).name();
}

bool isOfFamily(const Attachment& attachment, const QString& family) {
    return !attachment.fileContentType && typeOf(attachment.url.toLocalFile()).startsWith(family + '/');
}

QString pictureName() {
    return QCoreApplication::translate("Attachment", "Picture");
}

/// Reports errors with the name that the person knows, not with the internal path.
template <class Work>
auto failingFor(const QString& name, Work work) {
    try {
        return work();
    } catch (const FileFailure& failure) {
        throw FileFailure(name, failure.error);
    }
}

QByteArray pngOf(const QImage& picture) {
    QByteArray png;
    QBuffer buffer(&png);
    // A quality of 75 gives a slightly larger file in half the time.
    constexpr int quick = 75;
    if (!picture.save(&buffer, "PNG", quick))
        throw NetworkError::serverError(
            QCoreApplication::translate("Attachment", "This image could not be pasted."));
    return png;
}

/// Saves the picture at `path` plus an extension and returns the file. Uses JPEG if the PNG would be too
/// large for the service.
QUrl keepPicture(const QImage& picture, const QString& path) {
    const auto keep = [](const QString& file, const QByteArray& content) {
        try {
            Files::write(file, content);
            ConversationRequests::validateUpload(file, false);
        } catch (...) {
            Files::remove(file);
            throw;
        }
        return QUrl::fromLocalFile(file);
    };
    const auto png = pngOf(picture);
    try {
        return keep(path + ".png", png);
    } catch (const NetworkError&) {
        return keep(path + ".jpg", PhotoEncoding::jpeg(picture, 0.9));
    }
}

/// Deletes recordings that a crashed program has left behind. Recordings that belong to a draft are kept.
void removeForgottenRecordings() {
    const auto yesterday = QDateTime::currentDateTime().addDays(-1);
    auto old = QDir(ownFolder()).entryInfoList({"Voice-*.m4a"}, QDir::Files);
    old.removeIf([&](const QFileInfo& file) { return file.lastModified() > yesterday; });
    if (old.isEmpty())
        return;
    QByteArray drafts;
    for (const auto& key : KeyValueStore::standard().keys("draft."))
        drafts += KeyValueStore::standard().data(key).value_or(QByteArray());
    for (const auto& file : old)
        if (!drafts.contains(file.fileName().toUtf8()))
            QFile::remove(file.filePath());
}

} // namespace

QString Attachment::name() const {
    const auto file = url.toLocalFile();
    if (isRecording())
        return QCoreApplication::translate("Attachment", "Voice message");
    if (file == pictureFile(id, "png") || file == pictureFile(id, "jpg"))
        return pictureName();
    return url.fileName();
}

bool Attachment::isRecording() const {
    return url.toLocalFile() == recordingFile(id);
}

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
    // Files that need another program can't be shown as a photo or recording, so they are sent as plain
    // files.
    if (const auto type = typeOf(source); !attachment.fileContentType && FileKind::needsOtherProgram(type))
        attachment.fileContentType = type;
    const bool asFile = attachment.fileContentType.has_value();
    ConversationRequests::validateUpload(source, asFile);
    const auto folder = copyFolder(attachment.id);
    const auto target = folder + '/' + QFileInfo(source).fileName();
    failingFor(source, [&] { Files::makeFolder(folder); });
    try {
        const auto isWanted = [&] { return !options.isWanted || options.isWanted(); };
        if (!Files::copy(QFileInfo(source).canonicalFilePath(), target, isWanted))
            throw Interrupted();
        ConversationRequests::validateUpload(target, asFile);
    } catch (...) {
        attachment.url = QUrl::fromLocalFile(target);
        attachment.discardOwnedFile();
        throw;
    }
    attachment.url = QUrl::fromLocalFile(target);
    return attachment;
}

Attachment Attachment::pasted(const QImage& picture) {
    Attachment attachment;
    attachment.url = failingFor(pictureName(), [&] {
        Files::makeFolder(ownFolder());
        return keepPicture(picture, ownFolder() + "/Screenshot-" + idText(attachment.id));
    });
    return attachment;
}

Attachment Attachment::edited(const QImage& picture) {
    Attachment attachment;
    const auto folder = copyFolder(attachment.id);
    try {
        attachment.url = failingFor(pictureName(), [&] {
            Files::makeFolder(folder);
            return keepPicture(picture, folder + "/Edited");
        });
    } catch (...) {
        Files::remove(folder);
        throw;
    }
    return attachment;
}

Attachment Attachment::recording() {
    Attachment attachment;
    Files::makeFolder(ownFolder());
    removeForgottenRecordings();
    attachment.url = QUrl::fromLocalFile(recordingFile(attachment.id));
    return attachment;
}

void Attachment::discardOwnedFile() const {
    const auto file = url.toLocalFile();
    try {
        if (QFileInfo(file).path() == copyFolder(id))
            Files::remove(copyFolder(id));
        else if (file == pictureFile(id, "png") || file == pictureFile(id, "jpg") ||
                 file == recordingFile(id))
            Files::remove(file);
    } catch (const FileFailure&) {
        // A leftover file does no harm.
    }
}
