#pragma once

#include <QString>
#include <QUrl>
#include <boost/describe.hpp>
#include <optional>

/// The song that a link leads to.
struct SongPart {
    /// The song's id at the music service.
    QString trackId;
    QString title;
    QString artist;
    std::optional<QString> artworkUrl;
    std::optional<QString> previewUrl;
    bool operator==(const SongPart&) const = default;

    /// Returns the id of the song that `url` links to, or nothing.
    static std::optional<QString> trackIdIn(const QUrl& url);
    /// The part of the song that can be played. Only files of the music service and of our own service are
    /// accepted.
    std::optional<QUrl> audio() const;
};
BOOST_DESCRIBE_STRUCT(SongPart, (), (trackId, title, artist, artworkUrl, previewUrl))
