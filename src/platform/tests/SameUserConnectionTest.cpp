#include "SameUserConnection.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Connects as this user, and returns whether the connection is recognized as our own.
bool passes(uid_t user) {
    QTcpServer server;
    EXPECT_TRUE(server.listen(QHostAddress::LocalHost));
    const auto client = fork();
    if (client == 0) {
        const sockaddr_in address{.sin_family = AF_INET,
                                  .sin_port = htons(server.serverPort()),
                                  .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (setresuid(user, user, user) == 0)
            connect(socket(AF_INET, SOCK_STREAM, 0), reinterpret_cast<const sockaddr*>(&address),
                    sizeof(address));
        pause();
    }
    EXPECT_TRUE(server.waitForNewConnection(5000));
    const auto* const connection = server.nextPendingConnection();
    const bool own =
        isConnectionFromSameUser(connection->peerAddress(), connection->peerPort(), connection->localPort());
    kill(client, SIGKILL);
    waitpid(client, nullptr, 0);
    return own;
}

} // namespace

TEST(SameUserConnection, BelongsToTheSameUser) {
    EXPECT_TRUE(passes(getuid()));
    if (getuid() != 0)
        GTEST_SKIP() << "Only root can play another user.";
    EXPECT_FALSE(passes(65534));
}

TEST(SameUserConnection, IsRecognizedByItsAddressWhileItIsOpen) {
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    QTcpSocket own;
    own.connectToHost(QHostAddress::LocalHost, server.serverPort());
    ASSERT_TRUE(own.waitForConnected());
    const auto port = own.localPort();
    const auto passes = [&](const char* from) {
        return isConnectionFromSameUser(QHostAddress(from), port, server.serverPort());
    };
    EXPECT_TRUE(passes("127.0.0.1"));
    EXPECT_FALSE(passes("127.0.0.2")) << "another user can have the same port there";
    own.disconnectFromHost();
    EXPECT_FALSE(passes("127.0.0.1")) << "nobody knows whose it was";
}
