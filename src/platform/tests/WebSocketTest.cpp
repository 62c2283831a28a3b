#include "WebSocket.h"

#include "Awaiting.h"
#include "Server.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>

using namespace service;
using Reason = TransportFailure::Reason;

namespace {

class WebSockets : public testing::Test {
protected:
    WebSockets() {
        HttpSession::trust(server.authority());
        server.webSocket("/ws", [this](Channel& channel) {
            this->channel = &channel;
            channel.onText = [&channel](const QByteArray& text) { channel.send("You said " + text); };
        });
    }

    std::shared_ptr<WebSocket> open() const { return WebSocket::open("wss://" + server.host() + "/ws"); }

    static Reason failureOf(Task<> work) {
        try {
            await(std::move(work));
        } catch (const TransportFailure& failure) {
            return failure.reason;
        }
        throw std::runtime_error("The task did not fail.");
    }
    static Reason endOf(std::shared_ptr<WebSocket> socket) {
        return failureOf(
            [](std::shared_ptr<WebSocket> socket) -> Task<> { co_await socket->receive(); }(socket));
    }

    QPointer<Channel> channel;
    Server server;
};

} // namespace

TEST_F(WebSockets, CarryTextAndBytesInOrder) {
    const auto socket = open();
    // The connection isn't open yet.
    await(socket->send("Grüße 👋"));
    await(socket->send("more"));
    EXPECT_EQ(await(socket->receive()), "You said Grüße 👋");
    EXPECT_EQ(await(socket->receive()), "You said more");
    channel->sendBinary("\x01\xff");
    EXPECT_EQ(await(socket->receive()), "\x01\xff");
    EXPECT_EQ(socket->closeCode(), 0);
}

TEST_F(WebSockets, ReportHowTheyEnded) {
    const struct {
        std::function<void(Channel&)> end;
        int code;
    } cases[] = {
        {[](Channel& channel) { channel.close(4001, "Who are you?"); }, 4001},
        {[](Channel& channel) { channel.close(); }, 1000},
        {[](Channel& channel) { channel.cut(); }, 0},
    };
    for (const auto& [end, code] : cases) {
        const auto socket = open();
        await(socket->send("Hello"));
        channel->send(QByteArray("last"));
        await(socket->receive());
        end(*channel);
        EXPECT_EQ(await(socket->receive()), "last");
        EXPECT_EQ(endOf(socket), Reason::connectionLost);
        EXPECT_EQ(socket->closeCode(), code);
        EXPECT_EQ(failureOf(socket->send("too late")), Reason::connectionLost);
    }
}

TEST_F(WebSockets, ReportWhyTheyCannotConnect) {
    server.fault("GET", "/ws", {.kind = Fault::refused, .status = 503});
    EXPECT_EQ(endOf(open()), Reason::cannotConnect);
    server.fault("GET", "/ws", {.kind = Fault::cut});
    EXPECT_EQ(endOf(open()), Reason::connectionLost);
    EXPECT_EQ(endOf(WebSocket::open("ws://" + server.host() + "/ws")), Reason::notSecure);

    const QTemporaryDir other;
    const Server stranger(Certificate::in(other.path()));
    EXPECT_EQ(endOf(WebSocket::open("wss://" + stranger.host() + "/ws")), Reason::notTrusted);
}

TEST_F(WebSockets, CloseIfTooMuchDataArrives) {
    for (const int frames : {1, 20}) {
        const auto socket = open();
        await(socket->send("Hello"));
        await(socket->receive());
        for (int frame = 0; frame < frames; ++frame)
            channel->sendBinary(QByteArray((20 << 20) / frames, 'x'));
        EVENTUALLY(!channel);
        int received = 0;
        EXPECT_THROW(
            while (true) {
                await(socket->receive());
                ++received;
            },
            TransportFailure);
        EXPECT_LT(received, 18);
    }
}

TEST_F(WebSockets, PingWaitsForItsPong) {
    const auto socket = open();
    await(socket->ping());
    await(socket->ping());

    channel->stopResponding();
    TaskScope scope;
    bool answered = false;
    bool failed = false;
    scope.start([&]() -> Task<> {
        try {
            co_await socket->ping();
            answered = true;
        } catch (const TransportFailure&) {
            failed = true;
        }
    });
    await(socket->send("Are you there?"));
    EXPECT_FALSE(answered);
    socket->cancel();
    EVENTUALLY(failed);
    EXPECT_FALSE(answered);
}

TEST_F(WebSockets, CancelClosesTheConnectionImmediately) {
    const auto socket = open();
    await(socket->send("Hello"));
    bool closed = false;
    channel->onClosed = [&] { closed = true; };
    socket->cancel();
    EXPECT_EQ(failureOf(socket->send("more")), Reason::connectionLost);
    EVENTUALLY(closed);
}
