#pragma once

#include <QString>
#include <QUrl>
#include <QUuid>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// One element of a message: a piece of text, a photo, a recording, a file, a link to an artifact.
struct MessagePart {
    struct ContentReference {
        std::optional<QString> type;
        std::optional<QString> mediaId;
        bool operator==(const ContentReference&) const = default;
    };

    std::optional<QString> type;
    std::optional<QString> text;
    std::optional<QString> url;
    std::optional<QString> filename;
    std::optional<qint64> fileSize;
    /// In seconds. The service sends one of the two: use `seconds()`.
    std::optional<double> duration;
    std::optional<double> durationSeconds;
    std::optional<QString> status;
    std::optional<QString> expiresAt;
    std::optional<QString> thumbnailUrl;
    std::optional<QString> mimeType;
    std::optional<QString> mediaId;
    std::optional<std::vector<ContentReference>> contentReferences;
    std::optional<qint64> width;
    std::optional<qint64> height;
    std::optional<bool> quote;
    std::optional<QUuid> stickerId;
    std::optional<QUuid> artifactId;
    std::optional<QString> title;
    /// When the message was sent. Isn't part of the JSON: the message sets it.
    std::optional<QString> sentAt;

    bool operator==(const MessagePart&) const = default;

    bool isAttachment() const;
    bool expired() const;
    /// The address to download the media from, or nothing if it is unavailable.
    std::optional<QUrl> mediaURL() const;
    /// Identifies the media in the cache of downloads; empty if there is none.
    QString mediaKey() const;
    /// The length of a recording or video.
    std::optional<double> seconds() const { return durationSeconds ? durationSeconds : duration; }
    /// A short name for previews.
    QString label() const;
};
BOOST_DESCRIBE_STRUCT(MessagePart::ContentReference, (), (type, mediaId))
BOOST_DESCRIBE_STRUCT(MessagePart, (),
                      (type, text, url, filename, fileSize, duration, durationSeconds, status, expiresAt,
                       thumbnailUrl, mimeType, mediaId, contentReferences, width, height, quote, stickerId,
                       artifactId, title))
