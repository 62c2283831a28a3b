#include "Server.h"

#include <QSslSocket>
#include <QTest>
#include <gmock/gmock.h>

using namespace service;

namespace {

/// Sends bytes as they stand, to try what no proper client would send.
class Client {
public:
    explicit Client(const Server& server) {
        auto configuration = QSslConfiguration::defaultConfiguration();
        configuration.addCaCertificates(server.authority());
        socket.setSslConfiguration(configuration);
        socket.connectToHostEncrypted("127.0.0.1", server.host().split(':')[1].toUShort());
        EXPECT_TRUE(QTest::qWaitFor([&] { return socket.isEncrypted(); }));
    }

    void send(const QByteArray& bytes) { socket.write(bytes); }
    /// Waits until what has come ends like this.
    QByteArray receive(const QByteArray& end) {
        EXPECT_TRUE(QTest::qWaitFor([&] {
            received += socket.readAll();
            return received.endsWith(end) || socket.state() == QAbstractSocket::UnconnectedState;
        }));
        return std::exchange(received, {});
    }

    QSslSocket socket;
    QByteArray received;
};

} // namespace

TEST(Server, DecodesEachSegmentAfterMatching) {
    Server server;
    server.route("GET", "/chats/{id}/messages", [](const Request& request, Reply reply) {
        reply.json(QJsonObject{{"id", request.segment("id")}, {"after", request.parameter("after")}});
    });
    Client client(server);
    client.send("GET /chats/a%2Fb%20c/messages?after=%2B1+2 HTTP/1.1\r\n\r\n");
    EXPECT_THAT(client.receive("}").toStdString(), testing::EndsWith(R"({"after":"+1 2","id":"a/b c"})"));
}
