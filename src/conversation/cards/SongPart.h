#pragma once

#include <QString>
#include <QUrl>
#include <boost/describe.hpp>
#include <optional>

/// The song that a link leads to.
struct SongPart {
    /// Names it at the music service.
    QString trackId;
    QString title;
    QString artist;
    std::optional<QString> artworkUrl;
    std::optional<QString> previewUrl;
    bool operator==(const SongPart&) const = default;

    /// Of a link to a song; none for any other.
    static std::optional<QString> trackIdIn(const QUrl& url);
    /// The clip that can be heard: only the music service's own.
    std::optional<QUrl> audio() const;
};
BOOST_DESCRIBE_STRUCT(SongPart, (), (trackId, title, artist, artworkUrl, previewUrl))
