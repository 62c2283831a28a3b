#include "SongPart.h"

#include "Hosts.h"
#include "ServiceText.h"

#include <QRegularExpression>
#include <QUrlQuery>

std::optional<QString> SongPart::trackIdIn(const QUrl& url) {
    if (url.scheme() != u"https" || url.host() != u"music.apple.com" || !url.userInfo().isEmpty() ||
        url.port(443) != 443)
        return std::nullopt;
    // Links to a song in an album have the id in the query.
    auto track = QUrlQuery(url).queryItemValue("i", QUrl::FullyDecoded);
    if (track.isEmpty()) {
        const auto path = url.path().split('/', Qt::SkipEmptyParts);
        if (!path.contains(u"song"))
            return std::nullopt;
        track = path.last();
    }
    static const QRegularExpression number(QRegularExpression::anchoredPattern("[1-9][0-9]*"));
    return number.match(track).hasMatch() ? std::optional(track) : std::nullopt;
}

std::optional<QUrl> SongPart::audio() const {
    const auto text = previewUrl.value_or(QString());
    const auto url = secureURL(text);
    // Compare the text itself, because `QUrl` corrects some mistakes in addresses.
    const bool isClip = text.startsWith(u"https://audio-ssl.itunes.apple.com/");
    return url && (isClip || url->authority() == Hosts::current().content) ? url : std::nullopt;
}
