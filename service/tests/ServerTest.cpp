#include "Server.h"

#include "Awaiting.h"

#include <QFileInfo>
#include <QSslCertificateExtension>
#include <QSslSocket>
#include <QTemporaryDir>
#include <gmock/gmock.h>

using namespace service;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::StartsWith;

namespace {

/// Sends raw bytes, to try requests that no proper client would send.
class Client {
public:
    explicit Client(const Server& server) {
        auto configuration = QSslConfiguration::defaultConfiguration();
        configuration.addCaCertificates(server.authority());
        socket.setSslConfiguration(configuration);
        socket.connectToHostEncrypted("127.0.0.1", server.host().split(':')[1].toUShort());
        EVENTUALLY(socket.isEncrypted());
    }

    void send(const QByteArray& bytes) { socket.write(bytes); }

    /// Returns the received bytes, as soon as they end with `end` or the connection is closed.
    std::string receive(const QByteArray& end) {
        QByteArray received;
        EXPECT_TRUE(waitUntil([&] {
            received += socket.readAll();
            return received.endsWith(end) || socket.state() == QAbstractSocket::UnconnectedState;
        })) << received.data();
        return received.toStdString();
    }
    std::string ask(const QByteArray& request, const QByteArray& end) {
        send(request);
        return receive(end);
    }

    QSslSocket socket;
};

QByteArray get(const QByteArray& path, const QByteArray& headers = {}) {
    return "GET " + path + " HTTP/1.1\r\n" + headers + "\r\n";
}

Handler answer(const QByteArray& text) {
    return [text](const Request&, Reply reply) { reply.bytes(text, "text/plain"); };
}

void echo(const Request& request, Reply reply) {
    reply.bytes(request.body + ';', "text/plain");
}

} // namespace

TEST(Server, DecodesEachSegmentAfterMatching) {
    Server server;
    server.route("GET", "/chats/{id}/messages", [](const Request& request, Reply reply) {
        reply.json(QJsonObject{{"id", request.segment("id")}, {"after", request.parameter("after")}});
    });
    Client client(server);
    EXPECT_THAT(client.ask(get("/chats/a%2Fb%20c/messages?after=%2B1+2&x"), "}"),
                EndsWith(R"({"after":"+1 2","id":"a/b c"})"));
}

TEST(Server, ChoosesTheClosestRoute) {
    Server server;
    server.route("GET", "/{kind}/new", answer("kind;"));
    server.route("GET", "/chats/{id}", answer("chat;"));
    server.route("GET", "/chats/{id}/", answer("folder;"));
    server.route("GET", "/chats/unread", answer("old;"));
    server.route("GET", "/chats/unread", answer("unread;"));
    server.route("DELETE", "/chats/unread", answer("deleted;"));
    Client client(server);
    EXPECT_THAT(client.ask(get("/chats/unread"), ";"), EndsWith("\nunread;"));
    EXPECT_THAT(client.ask(get("/chats/new"), ";"), EndsWith("\nchat;"));
    EXPECT_THAT(client.ask(get("/chats/1/"), ";"), EndsWith("\nfolder;"));
    EXPECT_THAT(client.ask("HEAD /chats/1 HTTP/1.1\r\n\r\n", "\r\n\r\n"), HasSubstr("Content-Length: 5\r\n"));
    EXPECT_THAT(Client(server).ask(get("/chats/"), "}"), EndsWith(R"({"detail":"Not Found"})"));
    EXPECT_THAT(Client(server).ask("POST /chats/1 HTTP/1.1\r\n\r\n", "}"), StartsWith("HTTP/1.1 405"));
}

TEST(Server, ReadsBodiesThatArriveInPieces) {
    Server server;
    server.route("POST", "/", echo);
    Client client(server);
    // Two requests in a row, sent byte by byte.
    const QByteArray requests = "POST / HTTP/1.1\r\nContent-Length: 5\r\n\r\nfirst"
                                "POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n"
                                "3;name=value\r\nsec\r\n3\r\nond\r\n0\r\nTrailer: x\r\n\r\n";
    for (const char byte : requests) {
        client.send(QByteArray(1, byte));
        QCoreApplication::processEvents();
    }
    EXPECT_THAT(client.receive("second;"), AllOf(HasSubstr("first;"), EndsWith("second;")));
}

TEST(Server, RefusesMalformedRequests) {
    const std::pair<QByteArray, int> cases[] = {
        {"Hello\r\n\r\n", 400},
        {"GET nowhere HTTP/1.1\r\n\r\n", 400},
        {"POST / HTTP/1.1\r\nNo colon\r\n\r\n", 400},
        {"POST / HTTP/1.1\r\nContent-Length: -1\r\n\r\n", 400},
        {"POST / HTTP/1.1\r\nContent-Length: 1, 2\r\n\r\n", 400},
        {"POST / HTTP/1.1\r\nContent-Length: 1\r\nTransfer-Encoding: chunked\r\n\r\n", 400},
        {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\nmany\r\n", 400},
        {"POST / HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n", 413},
        {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n7fffffffffffffff\r\n", 413},
        {"GET / HTTP/1.1\r\nLong: " + QByteArray(70'000, 'x'), 431},
        {get("/ws"), 426},
    };
    Server server;
    server.route("POST", "/", echo);
    server.webSocket("/ws", [](Channel&) {});
    for (const auto& [request, status] : cases)
        EXPECT_THAT(Client(server).ask(request, "}"), StartsWith("HTTP/1.1 " + std::to_string(status)))
            << request.left(100).data();
    EXPECT_TRUE(server.requests("POST", "/").empty());
}

TEST(Server, AnswersWhenTheHandlerDoesNot) {
    Server server;
    server.route("GET", "/forgotten", [](const Request&, Reply) {});
    server.route("GET", "/refused", [](const Request&, Reply) { throw Refusal{409, "Taken"}; });
    server.route("GET", "/failed", [](const Request&, Reply) { throw std::runtime_error("Broken"); });
    server.route("POST", "/json", [](const Request& request, Reply reply) { reply.json(request.json()); });
    Client client(server);
    EXPECT_THAT(client.ask(get("/forgotten"), "}"), StartsWith("HTTP/1.1 500"));
    EXPECT_THAT(client.ask(get("/refused"), "}"), EndsWith(R"({"detail":"Taken"})"));
    EXPECT_THAT(client.ask(get("/failed"), "}"), EndsWith(R"({"detail":"Broken"})"));
    EXPECT_THAT(client.ask("POST /json HTTP/1.1\r\nContent-Length: 2\r\n\r\n[]", "}"),
                StartsWith("HTTP/1.1 400"));
    const auto withText = [](int length) {
        const auto body = R"({"text":")" + QByteArray(length, 'x') + R"("})";
        return "POST /json HTTP/1.1\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" +
               body;
    };
    EXPECT_THAT(client.ask(withText(200'000), "}"), StartsWith("HTTP/1.1 200"));
    EXPECT_THAT(client.ask(withText(300'000), "}"), StartsWith("HTTP/1.1 413"));
}

TEST(Server, AnswersLaterIfTheClientIsStillConnected) {
    Server server;
    std::vector<Reply> replies;
    server.route("GET", "/", [&](const Request&, Reply reply) { replies.push_back(reply); });
    Client patient(server);
    patient.send(get("/"));
    auto leaving = std::make_unique<Client>(server);
    leaving->send(get("/"));
    ASSERT_TRUE(waitUntil([&] { return replies.size() == 2; }));
    leaving.reset();
    ASSERT_TRUE(waitUntil([&] { return !replies[0].isAwaited() || !replies[1].isAwaited(); }));
    for (const auto& reply : replies) {
        reply.bytes("first;", "text/plain");
        reply.bytes("second;", "text/plain");
    }
    EXPECT_THAT(patient.receive(";"), EndsWith("first;"));

    // Answering has no effect after the server has been destroyed.
    std::optional<Server> shortLived(std::in_place);
    shortLived->route("GET", "/", [&](const Request&, Reply reply) { replies = {reply}; });
    Client late(*shortLived);
    replies.clear();
    late.send(get("/"));
    ASSERT_TRUE(waitUntil([&] { return !replies.empty(); }));
    shortLived.reset();
    replies.front().empty();
    EXPECT_EQ(late.receive(";"), "");
}

TEST(Server, SendsRangesOfFiles) {
    const QTemporaryDir folder;
    QFile file(folder.filePath("a"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("0123456789");
    file.close();
    Server server;
    server.route("GET", "/", [&](const Request&, Reply reply) { reply.file(file.fileName(), "text/plain"); });
    Client client(server);
    const struct {
        QByteArray range, status, body;
    } cases[] = {
        {"", "200", "0123456789"},          {"bytes=2-4", "206", "234"}, {"bytes=7-", "206", "789"},
        {"bytes=-2", "206", "89"},          {"bytes=8-99", "206", "89"}, {"bytes=10-", "416", ""},
        {"lines=1-2", "200", "0123456789"},
    };
    for (const auto& [range, status, body] : cases) {
        const auto received = client.ask(get("/", "Range: " + range + "\r\n"), "\r\n\r\n" + body);
        EXPECT_THAT(received, StartsWith("HTTP/1.1 " + status.toStdString())) << range.data();
        EXPECT_THAT(received, EndsWith("\r\n\r\n" + body.toStdString())) << range.data();
    }
    ASSERT_TRUE(file.remove());
    EXPECT_THAT(client.ask(get("/"), "}"), StartsWith("HTTP/1.1 404"));
}

TEST(Server, FaultsAffectTheGivenNumberOfRequests) {
    Server server;
    server.route("GET", "/", answer("fine;"));
    Client client(server);
    server.fault("GET", "/", {.kind = Fault::refused, .status = 503, .body = "down;", .times = 2});
    EXPECT_THAT(client.ask(get("/"), ";"), StartsWith("HTTP/1.1 503"));
    EXPECT_THAT(client.ask(get("/"), ";"), EndsWith("down;"));
    EXPECT_THAT(client.ask(get("/"), ";"), EndsWith("fine;"));

    server.fault("GET", "/", {.kind = Fault::held});
    client.send(get("/"));
    ASSERT_TRUE(waitUntil([&] { return server.requests("GET", "/").size() == 4; }));
    server.removeFault("GET", "/");
    EXPECT_THAT(client.receive(";"), EndsWith("fine;"));

    for (const auto kind : {Fault::delayed, Fault::dripped}) {
        server.fault("GET", "/", {.kind = kind, .times = 1});
        EXPECT_THAT(client.ask(get("/"), ";"), EndsWith("fine;"));
    }
    server.fault("GET", "/", {.kind = Fault::truncated, .times = 1});
    EXPECT_THAT(client.ask(get("/"), ";"), EndsWith("\r\n\r\nfi"));

    testing::GTEST_FLAG(death_test_style) = "threadsafe";
    EXPECT_DEATH(server.fault("GET", "/typo", {.kind = Fault::cut}), "no route GET /typo");
}

TEST(Server, CutsAnUploadInItsMiddle) {
    Server server;
    server.route("POST", "/", echo);
    server.fault("POST", "/", {.kind = Fault::uploadCut});
    for (const QByteArray size : {"Content-Length: 4", "Transfer-Encoding: chunked"}) {
        const auto before = server.requests("POST", "/").size();
        Client client(server);
        EXPECT_THAT(client.ask("POST / HTTP/1.1\r\nExpect: 100-continue\r\n" + size + "\r\n\r\n", "\r\n\r\n"),
                    StartsWith("HTTP/1.1 100"));
        EXPECT_EQ(server.requests("POST", "/").size(), before) << size.data();
        EXPECT_EQ(client.ask(size.startsWith('C') ? "ab" : "4\r\nab", ";"), "") << size.data();
        EXPECT_EQ(server.requests("POST", "/").size(), before + 1) << size.data();
    }
}

TEST(Certificate, IsKeptInItsFolder) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("state");
    const auto first = Certificate::in(path);
    const auto mode = QFileInfo(path + "/identity.pem").permissions();
    EXPECT_FALSE(mode & (QFile::ReadGroup | QFile::ReadOther | QFile::WriteGroup | QFile::WriteOther));
    EXPECT_EQ(Certificate::in(path).configuration.localCertificate(), first.configuration.localCertificate());

    QFile file(path + "/identity.pem");
    ASSERT_TRUE(file.resize(200));
    const auto second = Certificate::in(path);
    EXPECT_NE(second.configuration.localCertificate(), first.configuration.localCertificate());
    EXPECT_EQ(QSslCertificate::fromPath(second.file), QList{second.configuration.localCertificate()});
}

TEST(Certificate, DiffersFromThatOfAnotherService) {
    const QTemporaryDir here, there;
    const auto mine = Certificate::in(here.path()).configuration.localCertificate();
    const auto other = Certificate::in(there.path()).configuration.localCertificate();
    EXPECT_NE(mine.subjectInfo(QSslCertificate::CommonName), other.subjectInfo(QSslCertificate::CommonName));
    const auto identifiers = [](const QSslCertificate& certificate) {
        std::set<QString> names;
        for (const auto& extension : certificate.extensions())
            names.insert(extension.name());
        return names;
    };
    EXPECT_THAT(identifiers(mine), IsSupersetOf({"subjectKeyIdentifier", "authorityKeyIdentifier"}));
}
