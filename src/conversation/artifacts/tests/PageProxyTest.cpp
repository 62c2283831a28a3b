#include "PageProxy.h"
#include "Awaiting.h"
#include "FileMessages.h"
#include "Hosts.h"

#include <QNetworkProxy>
#include <QScopeGuard>
#include <QTcpServer>
#include <QTcpSocket>
#include <sys/socket.h>
#include <unistd.h>

namespace {

/// Connects to a proxy as a page does. The service is the only host on this computer that it may reach.
class PageProxyTest : public testing::Test {
protected:
    PageProxyTest() {
        service.listen(QHostAddress::LocalHost);
        Hosts::current().content = address("localhost", service);
        QTcpServer port;
        port.listen(QHostAddress::LocalHost);
        proxyPort = port.serverPort();
        int ends[2];
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
        sendWith({int(port.socketDescriptor())}, ends[1], "", 1);
        close(ends[1]);
        proxy = std::make_unique<PageProxy>(ends[0]);
    }
    ~PageProxyTest() override { Hosts::current().content = content; }

    static QString address(const QString& host, const QTcpServer& server) {
        return host + ':' + QString::number(server.serverPort());
    }
    std::unique_ptr<QTcpSocket> send(const QString& request) const {
        auto page = std::make_unique<QTcpSocket>();
        page->setProxy(QNetworkProxy::NoProxy);
        page->connectToHost(QHostAddress::LocalHost, proxyPort);
        page->write(request.toLatin1() + " HTTP/1.1\r\n\r\n");
        return page;
    }
    std::unique_ptr<QTcpSocket> openService() const { return send("CONNECT " + Hosts::current().content); }

    const QString content = Hosts::current().content;
    QTcpServer service;
    quint16 proxyPort = 0;
    std::unique_ptr<PageProxy> proxy;
};

} // namespace

TEST_F(PageProxyTest, RefusesAddressesOnThisComputer) {
    QTcpServer other;
    ASSERT_TRUE(other.listen(QHostAddress::Any));
    QStringList requests{"", "CONNECT", "CONNECT /"};
    for (const auto* const host : {"127.0.0.1", "localhost", "0.0.0.0", "[::1]", "[::ffff:127.0.0.1]"})
        requests += {"CONNECT " + address(host, other), "GET http://" + address(host, other) + '/'};
    for (const auto& request : requests) {
        const auto page = send(request);
        EVENTUALLY(page->state() == QTcpSocket::UnconnectedState);
        EXPECT_EQ(page->readAll(), "HTTP/1.1 502 Bad Gateway\r\n\r\n") << request.toStdString();
    }
    EXPECT_FALSE(other.hasPendingConnections());
}

TEST_F(PageProxyTest, PassesOnAllDataBeforeAConnectionEnds) {
    const QByteArray much(5'000'000, 'm');
    const auto page = openService();
    EVENTUALLY(service.hasPendingConnections());
    auto* const host = service.nextPendingConnection();
    ASSERT_TRUE(host);
    EVENTUALLY(page->readAll() == "HTTP/1.1 200 OK\r\n\r\n");
    const auto pass = [&](QTcpSocket& from, QTcpSocket& to) {
        from.write(much);
        QByteArray received;
        EVENTUALLY((received += to.readAll()).size() >= much.size());
        EXPECT_EQ(received, much);
    };
    pass(*page, *host);
    pass(*host, *page);
    host->write(much);
    host->disconnectFromHost();
    EVENTUALLY(page->state() == QTcpSocket::UnconnectedState);
    EXPECT_EQ(page->readAll(), much);
}

TEST_F(PageProxyTest, OpensManyConnectionsAtATime) {
    std::vector<std::unique_ptr<QTcpSocket>> pages;
    while (pages.size() < 40)
        pages.push_back(openService());
    for (const auto& page : pages)
        EVENTUALLY(page->bytesAvailable() > 0);
}

TEST_F(PageProxyTest, UsesTheProxyOfThePersonWithTheCheckedAddress) {
    QTcpServer outer;
    ASSERT_TRUE(outer.listen(QHostAddress::LocalHost));
    const auto reset = qScopeGuard([] { QNetworkProxy::setApplicationProxy({}); });
    QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, "127.0.0.1", outer.serverPort()});
    const auto page = send("CONNECT 198.51.100.1:443");
    EVENTUALLY(outer.hasPendingConnections());
    auto* const connection = outer.nextPendingConnection();
    ASSERT_TRUE(connection);
    EVENTUALLY(connection->canReadLine());
    EXPECT_EQ(connection->readLine(), "CONNECT 198.51.100.1:443 HTTP/1.1\r\n");
}
