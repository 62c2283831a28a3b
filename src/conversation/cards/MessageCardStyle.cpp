#include "MessageCardStyle.h"

#include "MessageLink.h"

#include <array>

namespace {

constexpr std::array<QStringView, 4> musicHosts{u"music.apple.com", u"open.spotify.com", u"music.youtube.com",
                                                u"soundcloud.com"};
constexpr std::array<QStringView, 4> videoHosts{u"youtube.com", u"youtu.be", u"m.youtube.com", u"vimeo.com"};
constexpr std::array<QStringView, 3> mapHosts{u"maps.apple.com", u"maps.app.goo.gl", u"maps.google.com"};

} // namespace

MessageCardStyle::Kind MessageCardStyle::of(const QUrl& link) {
    if (isVynShare(link))
        return link.path().startsWith(u"/p/") ? Post : App;
    const auto host = cardHost(link);
    const auto isAmong = [&host](const auto& hosts) { return std::ranges::find(hosts, host) != hosts.end(); };
    if (isAmong(musicHosts))
        return Music;
    if (isAmong(videoHosts))
        return Movie;
    if (isAmong(mapHosts) || (host == u"google.com" && link.path().startsWith(u"/maps")))
        return Place;
    return Web;
}

#include "moc_MessageCardStyle.cpp"
