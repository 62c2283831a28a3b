#include "ApiClient.h"

using namespace std::chrono_literals;

TEST(Realtime, RejectsInvalidTokensAndRequestsBeforeTheSignIn) {
    Service service;
    ChannelClient stranger(service, "no token");
    EXPECT_TRUE(QTest::qWaitFor([&] { return stranger.closeCode() == 4001; }));

    ChannelClient early(service, QString());
    const auto request = early.send("subscribe", {{"conversation_id", "x"}});
    EXPECT_EQ(early.receive("error")["request_id"], request);

    ApiClient nora(service, "nora");
    ChannelClient channel(service, nora);
    service.rejectTokens("nora");
    EXPECT_TRUE(QTest::qWaitFor([&] { return channel.closeCode() == 4001; }));
}

TEST(Realtime, ClosesTheChannelAfterAMessageThatIsTooLong) {
    Service service;
    ApiClient nora(service, "nora");
    ChannelClient channel(service, nora);
    channel.send("call.signal", {{"text", QString(300'000, 'x')}});
    EXPECT_TRUE(
        QTest::qWaitFor([&] { return channel.closeCode() == QWebSocketProtocol::CloseCodeTooMuchData; }));
}

TEST(Realtime, SendsTypingSignalsToOtherSubscribersOfTheChat) {
    Service service;
    const auto chat = service.group("Book club", {"nora", "hana", "paul"});
    ApiClient nora(service, "nora"), hana(service, "hana"), paul(service, "paul"), oskar(service, "oskar");
    ChannelClient typist(service, nora), reader(service, hana), away(service, paul), stranger(service, oskar);
    for (auto* watcher : {&typist, &reader}) {
        watcher->send("subscribe", {{"conversation_id", chat}});
        EXPECT_EQ(watcher->receive("subscribe")["ok"], true);
    }
    stranger.send("subscribe", {{"conversation_id", chat}});
    EXPECT_EQ(stranger.receive("error")["payload"]["status"], 403);

    typist.send("typing.started", {{"conversation_id", chat}});
    const auto typing = reader.receive("typing.started")["payload"];
    EXPECT_EQ(typing["conversation_id"], chat);
    EXPECT_EQ(typing["user_id"], service.id("nora"));
    for (auto* other : {&typist, &away, &stranger})
        EXPECT_TRUE(other->receive("typing.started", 30ms).isUndefined());

    reader.send("unsubscribe", {{"conversation_id", chat}});
    EXPECT_EQ(reader.receive("unsubscribe")["ok"], true);
    typist.send("typing.stopped", {{"conversation_id", chat}});
    EXPECT_TRUE(reader.receive("typing.stopped", 30ms).isUndefined());
}

TEST(Realtime, PresenceUpdatesEndWhenTheSubscriptionExpires) {
    Service service;
    service.hub.setPresent(service.id("maya"), true);
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient watcher(service, nora);
    const QJsonObject watched{{"user_ids", QJsonArray{service.id("maya"), service.id("hana")}},
                              {"event_type", "user_presence_update"}};
    const auto request = watcher.send("user.presence.subscribe", watched);
    const auto first = watcher.receive("user_presence_update");
    EXPECT_EQ(first["request_id"], request);
    EXPECT_EQ(first["payload"]["user_id"], service.id("maya"));
    EXPECT_EQ(first["payload"]["is_online"], true);
    {
        ChannelClient other(service, hana);
        const auto second = watcher.receive("user_presence_update");
        EXPECT_EQ(second["payload"]["user_id"], service.id("hana"));
        EXPECT_GT(second["seq"].toInt(), first["seq"].toInt());
    }
    EXPECT_EQ(watcher.receive("user_presence_update")["payload"]["is_online"], false);

    service.world.advance(61s);
    service.hub.setPresent(service.id("maya"), false);
    EXPECT_EQ(watcher.receive("user.presence.invalidated")["request_id"], request);
}

TEST(Realtime, BlockingHidesThePresenceOfBothPeople) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient ofNora(service, nora), ofHana(service, hana);
    const auto watch = [&](ChannelClient& watcher, const QString& other) {
        watcher.send("user.presence.subscribe",
                     {{"user_ids", QJsonArray{service.id(other)}}, {"event_type", "user_presence_update"}});
        return watcher.receive("user_presence_update", 300ms)["payload"]["is_online"];
    };
    EXPECT_EQ(watch(ofNora, "hana"), true);
    EXPECT_EQ(watch(ofHana, "nora"), true);
    for (const bool blocked : {true, false}) {
        service.contacts.block(service.id("nora"), service.id("hana"), blocked);
        for (auto* watcher : {&ofNora, &ofHana})
            EXPECT_FALSE(watcher->receive("user.presence.invalidated").isUndefined());
        EXPECT_EQ(watch(ofNora, "hana").toBool(), !blocked);
        EXPECT_EQ(watch(ofHana, "nora").toBool(), !blocked);
    }
}

TEST(Realtime, CallSignalsReachAllOtherDevicesOfBothPeople) {
    Service service;
    const auto chat = service.direct("nora", "hana");
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient caller(service, nora), phone(service, nora), callee(service, hana);
    const QJsonObject target{{"target", QJsonObject{{"conversation_id", chat}}}};
    const QJsonObject join{
        {"conversation_id", chat}, {"signal", "join"}, {"device_id", "a"}, {"call_type", "video"}};
    caller.send("call.signal", join, target);
    for (auto* device : {&phone, &callee}) {
        const auto signal = device->receive("call.signal")["payload"];
        EXPECT_EQ(signal["user_id"], service.id("nora"));
        EXPECT_EQ(signal["call_type"], "video");
    }
    EXPECT_TRUE(caller.receive("call.signal", 30ms).isUndefined());

    caller.send("call.signal", {{"conversation_id", chat}, {"signal", "offer"}, {"device_id", "a"}}, target);
    EXPECT_EQ(caller.receive("error")["payload"]["status"], 400);
}

TEST(Realtime, ListsAgentComputersAndSwitchesTheirEngines) {
    Service service;
    const auto agent = service.agent("Atlas", "nora").id;
    service.world.accounts.edit(agent).computer = {.client = "client-1",
                                                   .machine = "machine-1",
                                                   .host = "studio",
                                                   .workspace = "atlas",
                                                   .engines = {{.id = "vyn"}, {.id = "codex"}}};
    const auto chat = service.direct("nora", "atlas");
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient owner(service, nora), other(service, hana);
    owner.send("agent.list", {});
    const auto listed = owner.receive("agent.list")["payload"]["agents"][0];
    EXPECT_EQ(listed["client_id"], "client-1");
    EXPECT_EQ(listed["metadata"]["primary_conversation_id"], chat);
    EXPECT_EQ(listed["metadata"]["agent_type"], "vyn");
    other.send("agent.list", {});
    EXPECT_EQ(other.receive("agent.list")["payload"]["agents"].toArray().size(), 0);

    const QJsonObject target{{"target", QJsonObject{{"client_id", "client-1"}}}};
    owner.send("agent.runtime.set", {{"agent_type", "codex"}}, target);
    EXPECT_EQ(owner.receive("agent.runtime.set")["payload"]["agent_type"], "codex");
    owner.send("agent.runtime.set", {{"agent_type", "claude_code"}}, target);
    EXPECT_FALSE(owner.receive("error").isUndefined());
}
