#include "MessageLink.h"

#include "Hosts.h"
#include "Json.h"
#include "LinkDetector.h"
#include "LinkWords.h"
#include "ShownName.h"

namespace {

constexpr int maxAddressLength = 2048;

/// Encodes only characters that aren't allowed in URLs, and otherwise keeps the spelling.
QString spelledAddress(const QString& written, const QUrl& url) {
    const auto whole = written.contains("://") ? written : "http://" + written;
    const auto spelled =
        QString::fromLatin1(QUrl::toPercentEncoding(whole, ":/?#[]@!$&'()*+,;=")).replace("%25", "%");
    // If the host's name is in another script, it has to be sent in its encoded form (Punycode).
    const bool namesSite = written.contains(url.host(QUrl::FullyEncoded), Qt::CaseInsensitive);
    return namesSite && QUrl(spelled, QUrl::StrictMode).isValid() ? spelled : absoluteString(url);
}

} // namespace

QString absoluteString(const QUrl& url) {
    return url.toString(QUrl::FullyEncoded);
}

QString cardHost(const QUrl& url) {
    return withoutWww(url.host(LinkWords::imitates(url) ? QUrl::FullyEncoded : QUrl::FullyDecoded).toLower());
}

bool isVynShare(const QUrl& url) {
    return Hosts::current().isWeb(url) &&
           (url.path().startsWith(u"/p/") || url.path().startsWith(u"/explore/apps/"));
}

std::optional<QString> LinkDetails::headline() const {
    const auto host = cardHost(QUrl(url));
    for (const auto& candidate : {title, description}) {
        const auto text = shownName(candidate.value_or(QString()));
        if (!text.isEmpty() && text.toLower() != host && text != url)
            return text;
    }
    return std::nullopt;
}

std::optional<WebLink> MessageLink::first(const QString& text, const QSet<QUrl>& excluding) {
    if (!text.contains('.'))
        return std::nullopt;
    for (const auto& [start, length, url] : detectLinks(text)) {
        const bool isWeb = url.scheme() == u"http" || url.scheme() == u"https";
        if (!isWeb || excluding.contains(url) || !url.userInfo().isEmpty() || url.host().isEmpty())
            continue;
        const auto address = spelledAddress(text.mid(start, length), url);
        if (address.size() <= maxAddressLength)
            return WebLink{url, address};
    }
    return std::nullopt;
}

bool MessageLink::valid(const WebLink& link) const {
    return url == link.address && (!preview || preview->url == url);
}

std::optional<QJsonObject> MessageLink::payload(const QString& text) const {
    const auto link = first(text);
    // Links to the product's own posts and apps are sent without a preview.
    if (!link || !valid(*link) || (!dismissed && isVynShare(link->url)))
        return std::nullopt;
    const auto sent = dismissed ? MessageLink{.url = url, .dismissed = true} : *this;
    return toJson(sent, Keys::snakeCase).toObject();
}
