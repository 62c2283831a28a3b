#include "PageConnection.h"

#include "PublicAddress.h"

#include <QHostInfo>
#include <QNetworkProxy>
#include <QTimer>
#include <algorithm>

using namespace std::chrono_literals;

namespace {

/// In bytes. A side that sends faster than the other one receives has to wait.
constexpr qint64 bufferSize = 1 << 16;

constexpr auto openingTimeout = 30s;

} // namespace

PageConnection::PageConnection(int descriptor, QUrl service, QObject* parent)
    : QObject(parent)
    , page(new QTcpSocket(this))
    , host(new QTcpSocket(this))
    , service(std::move(service)) {
    page->setReadBufferSize(bufferSize);
    host->setReadBufferSize(bufferSize);
    connect(page, &QTcpSocket::readyRead, this, &PageConnection::readRequest);
    connect(page, &QTcpSocket::disconnected, this, &QObject::deleteLater);
    page->setSocketDescriptor(descriptor);
    QTimer::singleShot(openingTimeout, this, [this] {
        if (opening)
            deleteLater();
    });
}

void PageConnection::readRequest() {
    const auto request = page->peek(bufferSize);
    const auto end = request.indexOf("\r\n\r\n");
    if (end < 0)
        return;
    page->skip(end + 4);
    disconnect(page, &QTcpSocket::readyRead, this, nullptr);
    const auto words = request.first(request.indexOf("\r\n")).split(' ');
    target.setScheme("https");
    target.setAuthority(QString::fromLatin1(words.value(1)), QUrl::StrictMode);
    // Pages only load https addresses, and browsers use no other method for them.
    if (words.first() != "CONNECT" || target.host().isEmpty())
        refuse();
    else if (const QHostAddress address(target.host()); !address.isNull())
        connectTo({address});
    else
        QHostInfo::lookupHost(target.host(), this,
                              [this](const QHostInfo& found) { connectTo(found.addresses()); });
}

void PageConnection::connectTo(const QList<QHostAddress>& found) {
    const bool isService = target.host() == service.host() && target.port(443) == service.port(443);
    for (const auto& address : found)
        if (isService || isPublicAddress(address))
            addresses += address;
    // Where IPv6 doesn't work, a connection only fails after 30 seconds.
    std::ranges::stable_partition(addresses, [](const QHostAddress& address) {
        return address.protocol() == QHostAddress::IPv4Protocol;
    });
    // The person may need a proxy, too. It gets the address instead of the name, which it could resolve to
    // another address.
    host->setProxy(QNetworkProxyFactory::proxyForQuery(QNetworkProxyQuery(target)).value(0));
    connect(host, &QTcpSocket::connected, this, &PageConnection::open);
    connect(host, &QTcpSocket::errorOccurred, this, &PageConnection::tryNextAddress, Qt::QueuedConnection);
    tryNextAddress();
}

void PageConnection::tryNextAddress() {
    if (addresses.isEmpty())
        refuse();
    else
        host->connectToHost(addresses.takeFirst(), quint16(target.port(443)));
}

void PageConnection::refuse() {
    page->write("HTTP/1.1 502 Bad Gateway\r\n\r\n");
    page->disconnectFromHost();
}

void PageConnection::open() {
    page->disconnect(this);
    host->disconnect(this);
    page->write("HTTP/1.1 200 OK\r\n\r\n");
    relay(page, host);
    relay(host, page);
    opening = false;
    Q_EMIT opened();
}

void PageConnection::relay(QTcpSocket* from, QTcpSocket* to) {
    const auto pass = [from, to] {
        if (to->bytesToWrite() < bufferSize)
            to->write(from->readAll());
    };
    connect(from, &QTcpSocket::readyRead, this, pass);
    connect(to, &QTcpSocket::bytesWritten, this, pass);
    connect(from, &QTcpSocket::disconnected, this, [this, from, to] {
        if (to->state() == QTcpSocket::UnconnectedState) {
            deleteLater();
            return;
        }
        to->write(from->readAll());
        to->disconnectFromHost();
    });
    pass();
}

#include "moc_PageConnection.cpp"
