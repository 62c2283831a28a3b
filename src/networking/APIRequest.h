#pragma once

#include "Endpoint.h"

#include <QJsonObject>
#include <QMimeType>
#include <QStringList>

struct Chat;
struct MessageToSend;

/// The general request to the service, which builders all over the program make. Its own steps return a
/// changed copy.
struct APIRequest : Endpoint {
    APIRequest(const QString& path, HTTPMethod method,
               std::optional<Parameters> queryParameters = std::nullopt);

    APIRequest json(const QJsonObject& object) const;
    /// For small data: the whole body lies in memory.
    APIRequest multipart(const QString& name, const QString& mime, const QByteArray& data) const;
    /// Copies the file into a prepared body: call it away from the main thread.
    APIRequest uploading(const QString& file, const std::optional<QString>& mime,
                         std::function<void(qint64 sent, qint64 total)> progress = {}) const;

    static APIRequest inbox(const std::optional<QString>& cursor = std::nullopt);
    static APIRequest history(const QString& conversationId, const std::optional<QString>& before, int limit);
    static APIRequest send(const Chat& chat, const MessageToSend& message);
    static APIRequest group(const QStringList& members, const QString& title, const QString& requestID);

    struct FileType {
        QMimeType type;
        /// "image", "video", "audio" or "file".
        QString kind;
    };
    /// Throws what to tell the user when the file can't be sent.
    static FileType validateUpload(const QString& file, bool asFile);
    /// An attachment for a chat; the service answers with an `UploadedFile`. A file whose content type is
    /// given goes as a plain file. Call it away from the main thread.
    static APIRequest upload(const QString& file, const QString& conversationId,
                             const std::optional<QString>& fileContentType = std::nullopt,
                             std::function<void(qint64 sent, qint64 total)> progress = {});
};
