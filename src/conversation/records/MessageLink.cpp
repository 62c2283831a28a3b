#include "MessageLink.h"

#include "Hosts.h"
#include "Json.h"
#include "LinkDetector.h"

namespace {

constexpr int longestAddress = 2048;

QString withoutWww(const QString& host) {
    return host.startsWith(u"www.") ? host.sliced(4) : host;
}

} // namespace

QString absoluteString(const QUrl& url) {
    return url.toString(QUrl::FullyEncoded);
}

QString cardHost(const QUrl& url) {
    return withoutWww(url.host().toLower());
}

bool isVynShare(const QUrl& url) {
    return withoutWww(url.authority().toLower()) == withoutWww(Hosts::current().web.toLower()) &&
           (url.path().startsWith(u"/p/") || url.path().startsWith(u"/explore/apps/"));
}

std::optional<QUrl> MessageLink::first(const QString& text, const QSet<QUrl>& excluding) {
    if (!text.contains('.'))
        return std::nullopt;
    for (const auto& [start, length, url] : detectLinks(text)) {
        const bool isWeb = url.scheme() == u"http" || url.scheme() == u"https";
        if (isWeb && !excluding.contains(url) && url.userInfo().isEmpty() && !url.host().isEmpty() &&
            absoluteString(url).size() <= longestAddress)
            return url;
    }
    return std::nullopt;
}

bool MessageLink::valid(const QUrl& link) const {
    return url == absoluteString(link) && (!preview || preview->url == url);
}

std::optional<QJsonObject> MessageLink::payload(const QString& text) const {
    const auto link = first(text);
    // Links to the product's own posts and apps travel without a preview.
    if (!link || !valid(*link) || (!dismissed && isVynShare(*link)))
        return std::nullopt;
    const auto sent = dismissed ? MessageLink{.url = url, .dismissed = true} : *this;
    return toJson(sent, Keys::snakeCase).toObject();
}
