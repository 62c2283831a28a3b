#include "WebPictures.h"

#include "ConnectionErrors.h"
#include "Hosts.h"
#include "PublicAddress.h"
#include "ServiceText.h"
#include "SharedPromise.h"

#include <QHostInfo>

namespace {

constexpr qint64 maxPictureSize = 7'999'999;

/// Our own service is allowed at any address, even on this computer.
bool isOwn(const QUrl& url) {
    return url.authority() == Hosts::current().content;
}

/// Throws if the host is in the person's own network, to which any name can lead. Qt caches the addresses for
/// a minute, so the request that follows uses the same ones.
Task<> requirePublic(QString host) {
    const SharedPromise<QHostInfo> found;
    QObject receiver;
    QHostInfo::lookupHost(host, &receiver, [found](const QHostInfo& info) { found.resolve(info); });
    const auto info = co_await found;
    if (!std::ranges::all_of(info.addresses(), isPublicAddress))
        throw TransportFailure(TransportFailure::Reason::cannotLoad);
}

} // namespace

std::optional<QUrl> WebPictures::address(const QString& text) {
    const auto url = secureURL(text);
    if (!url || isOwn(*url))
        return url;
    auto host = url->host();
    if (host.endsWith('.'))
        host.chop(1);
    const bool isName = host.contains('.') && !host.endsWith(u".local") && !host.back().isNumber();
    return isName && url->userInfo().isEmpty() && url->port() < 0 ? url : std::nullopt;
}

Task<QByteArray> WebPictures::fetch(QUrl url) {
    if (!isOwn(url))
        co_await requirePublic(url.host());
    const auto answer =
        co_await web.send({.url = url, .timeout = 8s, .limit = maxPictureSize, .redirects = 0});
    requireReachable(answer.status);
    const auto type = answer.headers.find("content-type");
    if (answer.status != 200 || type == answer.headers.end() || !type->second.startsWith(u"image/"))
        throw TransportFailure(TransportFailure::Reason::cannotLoad);
    co_return answer.body;
}

#include "moc_WebPictures.cpp"
