#include "Http.h"

#include "Awaiting.h"
#include "Clock.h"
#include "ConnectionErrors.h"
#include "Files.h"
#include "Server.h"
#include "SystemEvents.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QTemporaryFile>
#include <arpa/inet.h>
#include <filesystem>
#include <gmock/gmock.h>
#include <linux/filter.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <set>
#include <sys/ioctl.h>
#include <sys/socket.h>

using namespace service;
using testing::ElementsAre;
using Reason = TransportFailure::Reason;

namespace {

QByteArray read(const QString& path) {
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    return file.readAll();
}

/// Returns a text that differs in each kilobyte, so that missing or repeated parts are noticed.
QByteArray longText(qsizetype size) {
    QByteArray text;
    for (int i = 0; text.size() < size; ++i)
        text += QByteArray::number(i).rightJustified(1024, '.');
    return text.first(size);
}

/// Returns the sockets of this process that are connected by TCP.
std::vector<int> connections() {
    std::vector<int> sockets;
    for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
        const int socket = std::stoi(entry.path().filename().string());
        tcp_info info{};
        socklen_t size = sizeof(info);
        if (::getsockopt(socket, IPPROTO_TCP, TCP_INFO, &info, &size) == 0 &&
            info.tcpi_state == TCP_ESTABLISHED)
            sockets.push_back(socket);
    }
    return sockets;
}

/// Makes the server's present connections dead: the kernel drops all packets that arrive for them.
void ignoreReceivedPackets(quint16 port) {
    sock_filter dropAll{.code = BPF_RET | BPF_K, .jt = 0, .jf = 0, .k = 0};
    const sock_fprog filter{.len = 1, .filter = &dropAll};
    for (const int socket : connections()) {
        sockaddr_in address{};
        socklen_t size = sizeof(address);
        ::getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
        if (ntohs(address.sin_port) == port)
            ASSERT_EQ(::setsockopt(socket, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof(filter)), 0);
    }
}

bool hasUnacknowledgedData() {
    return std::ranges::any_of(connections(), [](int socket) {
        int size = 0;
        return ::ioctl(socket, SIOCOUTQ, &size) == 0 && size > 0;
    });
}

class Http : public testing::Test {
protected:
    Http() {
        HttpSession::trust(server.authority());
        server.route("GET", "/text",
                     [](const Request&, Reply reply) { reply.bytes(longText(100'000), "text/plain"); });
        server.route("POST", "/echo", [](const Request& request, Reply reply) {
            reply.bytes(request.header("authorization") + ", " + request.body, "text/plain");
        });
    }

    QUrl url(const QString& path) const { return "https://" + server.host() + path; }

    Reason failureOf(HttpRequest request) {
        try {
            await(session.send(std::move(request)));
        } catch (const TransportFailure& failure) {
            return failure.reason;
        }
        throw std::runtime_error("The request did not fail.");
    }

    Server server;
    HttpSession session;
    QTemporaryDir folder;
};

} // namespace

TEST_F(Http, SendsAndReceives) {
    const auto answer = await(session.send({.url = url("/echo"),
                                            .method = "POST",
                                            .headers = {{"Authorization", "Bearer 1"}},
                                            .body = "Hello"}));
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.headers.at("content-type"), "text/plain");
    EXPECT_EQ(answer.body, "Bearer 1, Hello");
}

TEST_F(Http, ReturnsResponsesWithAnErrorStatus) {
    for (const int status : {400, 401, 403, 404, 409, 413, 429, 500, 503}) {
        server.fault("POST", "/echo", {.kind = Fault::refused, .status = status, .body = "Why"});
        const auto answer = await(session.send({.url = url("/echo"), .method = "POST"}));
        EXPECT_EQ(answer.status, status);
        EXPECT_EQ(answer.body, "Why");
    }
}

TEST_F(Http, ReportsTheReasonForAFailure) {
    const struct {
        Fault fault;
        Reason reason;
    } cases[] = {
        {{.kind = Fault::cut}, Reason::connectionLost},
        {{.kind = Fault::handledThenCut}, Reason::connectionLost},
        {{.kind = Fault::truncated}, Reason::connectionLost},
        {{.kind = Fault::garbage}, Reason::connectionLost},
    };
    for (const auto& [fault, reason] : cases) {
        server.fault("GET", "/text", fault);
        EXPECT_EQ(failureOf({.url = url("/text")}), reason) << fault.kind;
    }
    server.removeFault("GET", "/text");
    EXPECT_EQ(await(session.send({.url = url("/text")})).body, longText(100'000));

    QTcpServer closed;
    ASSERT_TRUE(closed.listen(QHostAddress::LocalHost));
    const auto port = QString::number(closed.serverPort());
    closed.close();
    EXPECT_EQ(failureOf({.url = "https://127.0.0.1:" + port}), Reason::cannotConnect);
    EXPECT_EQ(failureOf({.url = "http://" + server.host() + "/text"}), Reason::notSecure);
}

TEST_F(Http, RefusesACertificateOfAnUnknownAuthority) {
    const QTemporaryDir other;
    Server stranger(Certificate::in(other.path()));
    stranger.route("GET", "/", [](const Request&, Reply reply) { reply.empty(); });
    EXPECT_EQ(failureOf({.url = "https://" + stranger.host()}), Reason::notTrusted);
    EXPECT_TRUE(stranger.requests("GET", "/").empty());
}

TEST_F(Http, NeverRepeatsRequestsThatMayHaveBeenHandled) {
    server.route("DELETE", "/echo", [](const Request&, Reply reply) { reply.empty(); });
    for (const QByteArray method : {"POST", "DELETE"}) {
        for (const auto kind : {Fault::cut, Fault::handledThenCut, Fault::garbage}) {
            server.fault(method, "/echo", {.kind = kind});
            const auto before = server.requests(method, "/echo").size();
            failureOf({.url = url("/echo"), .method = method});
            EXPECT_EQ(server.requests(method, "/echo").size(), before + 1) << method.toStdString() << kind;
        }
    }
}

TEST_F(Http, TimesOutWithoutAnyData) {
    ManualClock clock;
    TaskScope scope;
    std::optional<Reason> reason;
    const auto start = [&](const QUrl& url) {
        reason.reset();
        scope.start([&, url]() -> Task<> {
            try {
                co_await session.send({.url = url, .timeout = 30s});
            } catch (const TransportFailure& failure) {
                reason = failure.reason;
            }
        });
    };
    server.fault("GET", "/text", {.kind = Fault::held});
    start(url("/text"));
    ASSERT_TRUE(waitUntil([&] { return !server.requests("GET", "/text").empty(); }));
    clock.advance(29s);
    EXPECT_FALSE(reason);
    clock.advance(1s);
    EXPECT_EQ(reason, Reason::timedOut);

    QTcpServer mute;
    ASSERT_TRUE(mute.listen(QHostAddress::LocalHost));
    start("https://127.0.0.1:" + QString::number(mute.serverPort()));
    EVENTUALLY((clock.advance(10s), reason == Reason::timedOut));
}

TEST_F(Http, WaitsForAFreeConnectionWithoutTimingOut) {
    ManualClock clock;
    server.fault("GET", "/text", {.kind = Fault::held});
    TaskScope scope;
    int answered = 0;
    for (const auto patience : {3600, 3600, 3600, 3600, 3600, 3600, 30})
        scope.start([&, patience]() -> Task<> {
            co_await session.send({.url = url("/text"), .timeout = std::chrono::seconds(patience)});
            ++answered;
        });
    ASSERT_TRUE(waitUntil([&] { return server.requests("GET", "/text").size() == 6; }));
    clock.advance(60s);
    // Uploads and downloads use other connections.
    server.route("GET", "/file", [](const Request&, Reply reply) { reply.bytes("Hello", "text/plain"); });
    await(session.send({.url = url("/file"), .downloadTo = folder.filePath("a")}));
    server.removeFault("GET", "/text");
    EVENTUALLY(answered == 7);
}

TEST_F(Http, SendsChangesWhileReadRequestsHang) {
    server.fault("GET", "/text", {.kind = Fault::held});
    TaskScope scope;
    for (int number = 0; number < 8; ++number)
        scope.start([this]() -> Task<> { co_await session.send({.url = url("/text")}); });
    ASSERT_TRUE(waitUntil([this] { return server.requests("GET", "/text").size() == 6; }));
    const auto answer = await(session.send({.url = url("/echo"), .method = "POST", .body = "Hello"}));
    EXPECT_EQ(answer.status, 200);
}

TEST_F(Http, UsesNewConnectionsAfterAPauseOrANetworkChange) {
    ManualClock clock;
    await(session.send({.url = url("/text")}));
    server.stopResponding();
    clock.advance(1h);
    EXPECT_EQ(await(session.send({.url = url("/text")})).status, 200);
    server.stopResponding();
    Q_EMIT SystemEvents::shared().networkChanged(true);
    EXPECT_EQ(await(session.send({.url = url("/text")})).status, 200);
}

TEST_F(Http, OnlyRequestsOnDeadConnectionsFailSoon) {
    ManualClock clock;
    server.route("POST", "/slow", [](const Request&, Reply reply) { reply.empty(); });
    for (const QByteArray path : {"/echo", "/slow"})
        server.fault("POST", path, {.kind = Fault::held});
    TaskScope scope;
    std::set<QByteArray> lost;
    bool hasSlowResponse = false;
    const auto start = [&](const QByteArray& method, const QByteArray& path) {
        scope.start([&, method, path]() -> Task<> {
            try {
                co_await session.send({.url = url(path), .method = method});
                hasSlowResponse = path == "/slow";
            } catch (const TransportFailure& failure) {
                if (isReplyIncomplete(failure))
                    lost.insert(path);
            }
        });
    };
    await(session.send({.url = url("/text")}));
    start("POST", "/echo");
    ASSERT_TRUE(waitUntil([&] { return !server.requests("POST", "/echo").empty(); }));
    ignoreReceivedPackets(quint16(url("/").port()));
    // This request uses the idle connection, which is dead, too.
    start("GET", "/text");
    ASSERT_TRUE(waitUntil([] { return hasUnacknowledgedData(); }));
    start("POST", "/slow");
    ASSERT_TRUE(waitUntil([&] { return !server.requests("POST", "/slow").empty(); }));

    HttpSession::dropStaleConnections();
    EVENTUALLY(lost == std::set<QByteArray>{"/echo", "/text"});
    server.removeFault("POST", "/slow");
    EVENTUALLY(hasSlowResponse);
}

TEST_F(Http, FollowsRedirects) {
    Server other;
    const auto echo = [](const Request& request, Reply reply) {
        reply.bytes(request.method + ' ' + request.header("authorization") + ' ' + request.body,
                    "text/plain");
    };
    other.route("GET", "/end", echo);
    other.route("POST", "/end", echo);
    server.route("GET", "/end", echo);
    server.route("POST", "/end", echo);
    const auto sendOn = [&](int status, const QString& location) {
        server.route("POST", "/start", [status, location](const Request&, Reply reply) {
            reply.send(
                {.status = status, .headers = {{"Location", location.toUtf8()}}, .body = longText(10'000)});
        });
        return await(session.send(
            {.url = url("/start"), .method = "POST", .headers = {{"Authorization", "me"}}, .body = "Hello"}));
    };

    const auto near = sendOn(303, "/end");
    EXPECT_EQ(near.body, "GET me ");
    EXPECT_EQ(near.url, url("/end"));
    EXPECT_EQ(sendOn(307, "/end").body, "POST me Hello");
    EXPECT_EQ(sendOn(303, "https://" + other.host() + "/end").body, "GET  ");
    // The body of a request may be as secret as its authorization.
    EXPECT_THROW(sendOn(307, "https://" + other.host() + "/end"), TransportFailure);
    EXPECT_TRUE(other.requests("POST", "/end").empty());
    EXPECT_THROW(sendOn(302, "http://" + server.host() + "/end"), TransportFailure);

    server.route("GET", "/round", [](const Request&, Reply reply) {
        reply.send({.status = 302, .headers = {{"Location", "/round"}}});
    });
    EXPECT_EQ(failureOf({.url = url("/round")}), Reason::badAnswer);
    EXPECT_EQ(server.requests("GET", "/round").size(), 11);
    EXPECT_EQ(await(session.send({.url = url("/round"), .redirects = 0})).status, 302);
}

TEST_F(Http, CancelsResponsesThatAreTooLarge) {
    const auto size = longText(100'000).size();
    EXPECT_EQ(await(session.send({.url = url("/text"), .limit = size})).body.size(), size);
    EXPECT_EQ(failureOf({.url = url("/text"), .limit = size - 1}), Reason::tooLarge);

    std::optional<Stream> endless;
    server.route("GET", "/endless", [&](const Request&, Reply reply) {
        endless = reply.stream("image/png");
        endless->write(longText(2'000'000));
    });
    for (const auto& file : {QString(), folder.filePath("picture")}) {
        EXPECT_EQ(failureOf({.url = url("/endless"), .downloadTo = file, .limit = 1'000'000}),
                  Reason::tooLarge);
        EVENTUALLY(!endless->isOpen());
    }
    EXPECT_TRUE(QDir(folder.path()).isEmpty());
}

TEST_F(Http, UploadsAFile) {
    QByteArray received;
    server.upload("PUT", "/file", [&](const Request& request, Reply reply) {
        received = request.file->readAll();
        reply.empty();
    });
    const auto path = folder.filePath("upload");
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(longText(5'000'000));
    file.close();

    std::vector<qint64> progress;
    const auto answer = await(session.send({.url = url("/file"),
                                            .method = "PUT",
                                            .body = "begin",
                                            .uploadFile = path,
                                            .uploadEnd = "end",
                                            .progress = [&](qint64 done, qint64 total) {
                                                EXPECT_EQ(total, 5'000'008);
                                                progress.push_back(done);
                                            }}));
    EXPECT_EQ(answer.status, 204);
    EXPECT_EQ(received, "begin" + longText(5'000'000) + "end");
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.back(), 5'000'008);

    server.fault("PUT", "/file", {.kind = Fault::uploadCut});
    EXPECT_EQ(failureOf({.url = url("/file"), .method = "PUT", .uploadFile = path}), Reason::connectionLost);
    EXPECT_EQ(server.requests("PUT", "/file").size(), 2);
    EXPECT_THROW(
        await(session.send({.url = url("/file"), .method = "PUT", .uploadFile = folder.filePath("none")})),
        FileFailure);
}

TEST_F(Http, ReplacesAFileOnlyByACompleteDownload) {
    const auto content = longText(10'000'000);
    server.route("GET", "/file", [&](const Request&, Reply reply) { reply.bytes(content, "text/plain"); });
    // This is the maximum length of a file name.
    const QString name(255, 'd');
    const auto path = folder.filePath(name);
    const auto files = [&] { return QDir(folder.path()).entryList(QDir::Files); };

    qint64 last = 0;
    await(session.send({.url = url("/file"), .downloadTo = path, .progress = [&](qint64 done, qint64 total) {
                            EXPECT_EQ(total, content.size());
                            EXPECT_GT(done, last);
                            last = done;
                        }}));
    EXPECT_EQ(last, content.size());
    EXPECT_EQ(read(path), content);

    server.fault("GET", "/file", {.kind = Fault::truncated});
    EXPECT_EQ(failureOf({.url = url("/file"), .downloadTo = path}), Reason::connectionLost);
    server.fault("GET", "/file", {.kind = Fault::refused, .status = 404});
    EXPECT_EQ(await(session.send({.url = url("/file"), .downloadTo = path})).status, 404);
    EXPECT_EQ(read(path), content);
    EXPECT_THAT(files(), ElementsAre(name));
    server.removeFault("GET", "/file");
    EXPECT_THROW(await(session.send({.url = url("/file"), .downloadTo = path + "/inside"})), FileFailure);
}

TEST_F(Http, CancellingEndsTheTransfer) {
    std::optional<Reply> waiting;
    server.route("GET", "/file", [&](const Request&, Reply reply) { waiting = reply; });
    {
        TaskScope scope;
        scope.start([&]() -> Task<> {
            co_await session.send({.url = url("/file"), .downloadTo = folder.filePath("a")});
        });
        ASSERT_TRUE(waitUntil([&] { return waiting.has_value(); }));
        EXPECT_TRUE(waiting->isAwaited());
    }
    EVENTUALLY(!waiting->isAwaited());
    waiting->json(QJsonObject());
}

TEST_F(Http, StreamsArriveInPartsAndDoNotBlockRequests) {
    std::vector<Stream> streams;
    server.route("GET", "/events", [&](const Request&, Reply reply) { streams.push_back(reply.stream()); });
    std::vector<HttpStream> open;
    for (int i = 0; i < 6; ++i)
        open.push_back(await(session.open({.url = url("/events")})));
    EXPECT_EQ(open[0].head().headers.at("content-type"), "text/event-stream");
    EXPECT_EQ(await(session.send({.url = url("/text")})).status, 200);

    streams[0].write("id: 1\n\n");
    EXPECT_EQ(await(open[0].read()), "id: 1\n\n");
    streams[0].write("id: 2\n\n");
    EXPECT_EQ(await(open[0].read()), "id: 2\n\n");
    streams[0].end();
    EXPECT_EQ(await(open[0].read()), "");

    streams[1].cut();
    EXPECT_THROW(await(open[1].read()), TransportFailure);
    open.clear();
    EVENTUALLY(!streams[2].isOpen());
}

TEST_F(Http, ReadsCompressedAnswers) {
    server.route("GET", "/text", [](const Request&, Reply reply) {
        reply.send(
            {.headers = {{"Content-Encoding", "deflate"}}, .body = qCompress(longText(50'000)).sliced(4)});
    });
    EXPECT_EQ(await(session.send({.url = url("/text")})).body, longText(50'000));
}
