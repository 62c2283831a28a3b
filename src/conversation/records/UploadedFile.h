#pragma once

#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <optional>

/// A file that the service has received and keeps for a message.
struct UploadedFile {
    QString mediaId;
    QString url;
    std::optional<QString> filename;
    std::optional<QString> mimeType;
    std::optional<qint64> fileSize;
    std::optional<qint64> width;
    std::optional<qint64> height;
    /// In seconds.
    std::optional<double> duration;

    bool operator==(const UploadedFile&) const = default;

    /// "image", "voice", "video" or "file".
    QString kind() const;
    /// The message part that carries the file.
    QJsonObject part(const QString& kind) const;
    QJsonObject part() const { return part(kind()); }
};
BOOST_DESCRIBE_STRUCT(UploadedFile, (), (mediaId, url, filename, mimeType, fileSize, width, height, duration))
