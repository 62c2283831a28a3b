#pragma once

#include "APIRequest.h"

#include <QMimeType>

struct Chat;
struct MessageToSend;

/// What sends a message, and who gets it.
struct SendRequest : APIRequest {
    /// An agent shall answer it. The service may have stored it all the same when the agent doesn't get it.
    bool asksAgent = false;
};

/// The requests of chats.
namespace ConversationRequests {

APIRequest inbox(const std::optional<QString>& cursor = std::nullopt);
APIRequest history(const QString& conversationId, const std::optional<QString>& before, int limit);
SendRequest send(const Chat& chat, const MessageToSend& message);
APIRequest group(const QStringList& members, const QString& title, const QString& requestID);

struct FileType {
    QMimeType type;
    /// "image", "video", "audio" or "file".
    QString kind;
};
/// Throws what to tell the user when the file can't be sent.
FileType validateUpload(const QString& file, bool asFile);
/// An attachment for a chat; the service answers with an `UploadedFile`. A file whose content type is given
/// goes as a plain file. Call it away from the main thread.
APIRequest upload(const QString& file, const QString& conversationId,
                  const std::optional<QString>& fileContentType = std::nullopt,
                  std::function<void(qint64 sent, qint64 total)> progress = {});

} // namespace ConversationRequests
