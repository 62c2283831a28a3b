#include "ConnectorSignIn.h"

#include "Desktop.h"
#include "OpenedAddresses.h"
#include "SharedPromise.h"

#include <QUrlQuery>

namespace {

/// Returns whether the address belongs to this sign-in. Pages of earlier attempts may still be open.
bool answers(const Connector::Authorization& authorization, const QString& address) {
    const QUrl url(address);
    return isConnectorCallback(url) &&
           QUrlQuery(url).allQueryItemValues("state", QUrl::FullyDecoded).contains(authorization.state);
}

} // namespace

bool isConnectorCallback(const QUrl& address) {
    return address.scheme() == u"vynos" && address.host() == u"integration-callback";
}

Task<QString> signInWithBrowser(Connector::Authorization authorization) {
    const SharedPromise<QString> callback;
    const QObject receiver;
    QObject::connect(&OpenedAddresses::shared(), &OpenedAddresses::opened, &receiver,
                     [&](const QString& address) {
                         if (answers(authorization, address))
                             callback.resolve(address);
                     });
    if (!openAddress(QUrl(authorization.authorizationUrl)))
        co_return QString();
    co_return co_await callback;
}
