#include "ChatEvents.h"
#include "PeopleCallSignal.h"
#include "SignedInUser.h"
#include "SystemEvents.h"
#include "VynComputers.h"

#include <QJsonDocument>
#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;

namespace {

/// A signed-in session with an open channel, on a clock that only the test advances.
class Realtime : public testing::Test {
protected:
    void listen() {
        QObject::connect(&events, &ChatEvents::received, &events,
                         [this](const ChatEvent& event) { received += event.type; });
        listener = scope.start(events.listen());
    }
    void connectAgain(int times) { EVENTUALLY(received.count("connected") == times); }
    service::Channel* channel() {
        const auto open = service.hub.channels(service.id("nora"));
        return open.empty() ? nullptr : open.back();
    }

    ManualClock clock;
    SignedInUser nora;
    TestService& service = nora.service;
    AppStateViewModel& app = nora.app;
    const Session session = nora.session();
    QStringList received;
    ChatEvents& events = session.get<ChatEvents>();
    RunningTask listener;
    TaskScope scope;
};

} // namespace

TEST_F(Realtime, DeliversEventsOfWatchedChats) {
    const auto chat = service.group("Book club", {"nora", "hana"});
    listen();
    await(events.watch({chat})); // before there is a connection
    connectAgain(1);
    service.say(chat, "hana", "Chapter nine?");
    EVENTUALLY(received.contains("message.created"));
    listener.cancel();
    EVENTUALLY(!channel());
    EXPECT_FALSE(received.contains("disconnected"));
}

TEST_F(Realtime, SendsOnlyChangesOfTheSubscription) {
    QStringList frames;
    service.server.webSocket("/ws", [&](service::Channel& channel) {
        channel.onText = [&](const QByteArray& text) {
            const auto frame = QJsonDocument::fromJson(text).object();
            if (frame["type"] == QJsonValue("auth"))
                channel.send(QJsonObject{{"type", "connected"}});
            else
                frames += frame["type"].toString() + ' ' + frame["payload"]["conversation_id"].toString();
        };
    });
    listen();
    connectAgain(1);
    await(events.watch({"a", "b"}));
    EVENTUALLY(frames.size() == 2);
    await(events.watch({"b", "c"}));
    events.typing("a", true); // no longer watched
    events.typing("c", true);
    EVENTUALLY(frames.size() == 5);
    EXPECT_THAT(frames.sliced(2), ElementsAre("unsubscribe a", "subscribe c", "typing.started c"));
    await(events.watch({"b"}));
    events.typing("c", false); // already sent when the chat was unsubscribed
    EVENTUALLY(frames.size() == 7);
    EXPECT_THAT(frames.sliced(5), ElementsAre("typing.stopped c", "unsubscribe c"));
}

TEST_F(Realtime, SendsCallOffersOnlyOverAHealthyConnection) {
    using enum PeopleCallSignal::Kind;
    using Reason = TransportFailure::Reason;
    const PeopleCallID call{.conversationID = service.direct("nora", "hana"), .deviceID = "device"};
    const auto failureOf = [&](PeopleCallSignal::Kind kind) -> std::optional<Reason> {
        try {
            await(signal(events, {.kind = kind, .from = call}));
        } catch (const TransportFailure& failure) {
            return failure.reason;
        }
        return std::nullopt;
    };
    EXPECT_EQ(failureOf(leave), Reason::notConnected);
    listen();
    connectAgain(1);
    EXPECT_EQ(failureOf(offer), std::nullopt);
    channel()->stopResponding();
    Q_EMIT SystemEvents::shared().networkChanged(true);
    EXPECT_EQ(failureOf(offer), Reason::connectionLost);
    EXPECT_EQ(failureOf(leave), std::nullopt);
}

TEST_F(Realtime, ReportsARejectedTokenAndBacksOff) {
    service.sessions.expire(service.id("nora"));
    listen();
    EVENTUALLY(received.count("disconnected") == 1);
    EXPECT_THAT(received, ElementsAre("authenticationFailed", "disconnected"));
    clock.advance(1s);
    EVENTUALLY(received.count("disconnected") == 2);
    clock.advance(1s);                                       // the second delay is 2 s
    await(app.authenticated<Account>({.path = "/auth/me"})); // which renews the token
    EXPECT_EQ(received.count("disconnected"), 2);
    clock.advance(1s);
    connectAgain(1);
}

TEST_F(Realtime, IgnoresInvalidFramesAndTreatsAnEarlyErrorAsRejection) {
    service.server.webSocket("/ws", [](service::Channel& channel) {
        channel.onText = [&channel](const QByteArray&) {
            for (const auto* const frame : {"no JSON", "[]", R"({"type":7})", R"({"type":"unheard.of"})",
                                            R"({"type":"contact.updated"})", R"({"type":"error"})"})
                channel.send(QByteArray(frame));
        };
    });
    listen();
    EVENTUALLY(received.contains("disconnected"));
    EXPECT_THAT(received, ElementsAre("contact.updated", "authenticationFailed", "disconnected"));
}

TEST_F(Realtime, ReconnectsASilentSocket) {
    listen();
    connectAgain(1);
    channel()->stopResponding();
    clock.advance(25s); // a ping
    clock.advance(19s);
    EXPECT_FALSE(received.contains("disconnected"));
    clock.advance(1s);
    EVENTUALLY(received.contains("disconnected"));
    clock.advance(1s);
    connectAgain(2);
}

TEST_F(Realtime, ReconnectsAfterSleepAndWhenTheNetworkReturns) {
    listen();
    connectAgain(1);
    auto& system = SystemEvents::shared();
    clock.advance(44s); // asleep, with a pending ping
    Q_EMIT system.resumed();
    EVENTUALLY(received.count("disconnected") == 1);
    clock.advance(1s); // the timeout of that ping
    connectAgain(2);

    Q_EMIT system.networkChanged(true);
    Q_EMIT system.networkChanged(false);
    channel()->cut();
    EVENTUALLY(received.count("disconnected") == 2);
    Q_EMIT system.networkChanged(true); // ends the retry delay early
    connectAgain(3);
}

TEST_F(Realtime, ConnectsAtOnceWhenANetworkFirstAppears) {
    service.sessions.expire(service.id("nora"));
    listen();
    EVENTUALLY(received.count("disconnected") == 1);
    await(app.authenticated<Account>({.path = "/auth/me"}));
    Q_EMIT SystemEvents::shared().networkChanged(true);
    connectAgain(1);
}

TEST_F(Realtime, EmitsNothingAfterItWasCancelled) {
    listen();
    connectAgain(1);
    Q_EMIT SystemEvents::shared().resumed(); // breaks the connection
    listener.cancel();
    EVENTUALLY(!listener.isRunning());
    EXPECT_FALSE(received.contains("disconnected"));
}

TEST_F(Realtime, ProbesTheSocketAfterANetworkChange) {
    listen();
    connectAgain(1);
    auto& system = SystemEvents::shared();
    Q_EMIT system.networkChanged(true);
    channel()->stopResponding();
    Q_EMIT system.networkChanged(true);
    clock.advance(5s);
    EVENTUALLY(received.contains("disconnected"));
}

TEST_F(Realtime, StopsWhenTheSessionEnds) {
    listen();
    connectAgain(1);
    await(app.signOut());
    channel()->cut();
    EVENTUALLY(received.contains("disconnected"));
    clock.advance(1s);
    EVENTUALLY(!listener.isRunning());
}

TEST_F(Realtime, ReportsWhetherAWatchedPersonIsOnline) {
    const QUuid hana(service.id("hana"));
    service.hub.setPresent(service.id("hana"), true);
    listen();
    connectAgain(1);
    const auto watcher = QUuid::createUuid();
    events.presence.watch(watcher, hana);
    clock.advance(100ms);
    EVENTUALLY(events.presence.online.value().contains(hana));
    service.hub.setPresent(service.id("hana"), false);
    EVENTUALLY(events.presence.online.value().isEmpty());
    service.hub.setPresent(service.id("hana"), true);
    EVENTUALLY(events.presence.online.value().contains(hana));
    events.presence.watch(watcher, {});
    clock.advance(100ms);
    EXPECT_TRUE(events.presence.online.value().isEmpty());
}

TEST_F(Realtime, RequestsTheStatusOfAgentComputersWithATimeout) {
    const auto agent = service.agent("Atlas", "nora");
    service.world.accounts.edit(agent.id).computer = {.client = "client-1",
                                                      .machine = "machine-1",
                                                      .host = "studio",
                                                      .workspace = "atlas",
                                                      .engines = {{.id = "vyn"}, {.id = "codex"}}};
    const auto chat = service.direct("nora", "atlas");
    auto& computers = session.get<VynComputers>();
    listen();
    connectAgain(1);
    const VynConnection atlas{
        .name = "atlas", .machine = "machine-1", .chat = chat, .setup = *agent.assistant};
    const auto status = await(computers.computerStatus(atlas));
    ASSERT_TRUE(status);
    EXPECT_TRUE(status->online);
    EXPECT_EQ(status->hostname, "studio");
    const auto switched = await(computers.updateRuntime(atlas, "client-1", VynRuntime::codex));
    ASSERT_TRUE(switched);
    EXPECT_EQ(switched->current, VynRuntime::codex);

    channel()->stopResponding();
    bool answered = false;
    scope.start([&]() -> Task<> { answered = !co_await computers.computerStatus(atlas); });
    runReadyTasks();
    clock.advance(6s);
    EVENTUALLY(answered);
}

TEST(ChatEvent, IgnoresInvalidFields) {
    const QJsonObject tickle{{"message_id", "m"}, {"content", QJsonObject{{"content_type", "tickle"}}}};
    const ChatEvent event("message.created", {{"payload", QJsonObject{{"conversation_id", "c"},
                                                                      {"user_id", 7},
                                                                      {"history_cleared_seq", 1.5},
                                                                      {"artifact_id", "no id"},
                                                                      {"message", tickle}}}});
    EXPECT_EQ(event.conversation, "c");
    EXPECT_EQ(event.message, "m");
    EXPECT_FALSE(event.user);
    EXPECT_FALSE(event.historyClearedSeq);
    EXPECT_EQ(event.contentType(), "tickle");

    const ChatEvent flat("conversation.updated",
                         {{"payload", "text"}, {"conversation_id", "c"}, {"history_cleared_seq", 5}});
    EXPECT_EQ(flat.conversation, "c");
    EXPECT_EQ(flat.historyClearedSeq, 5);
}
