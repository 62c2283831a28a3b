#include "AskAttachment.h"

#include "Attachment.h"
#include "ConversationRequests.h"
#include "NetworkError.h"

#include <QCoreApplication>
#include <QMimeDatabase>

namespace {

bool isAcceptedAsPhoto(const QString& file) {
    try {
        ConversationRequests::validateUpload(file, false);
        return true;
    } catch (const NetworkError&) {
        return false;
    }
}

} // namespace

Attachment askAttachment(const QUrl& file) {
    if (!file.isLocalFile())
        throw NetworkError(NetworkError::Kind::invalidURL);
    const auto path = file.toLocalFile();
    const auto type = QMimeDatabase().mimeTypeForFile(path, QMimeDatabase::MatchExtension).name();
    const bool isPhoto = QStringList{"image/jpeg", "image/png", "image/gif", "image/webp"}.contains(type);
    if (isPhoto && isAcceptedAsPhoto(path))
        return Attachment::copy(file);
    if (isPhoto || type == "image/svg+xml" || !type.startsWith("image/"))
        return Attachment::copy(file, {.fileContentType = type});
    throw NetworkError::serverError(
        QCoreApplication::translate("AskAttachment", "Choose a JPEG, PNG, GIF, WebP or SVG image."));
}
