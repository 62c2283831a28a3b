#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

/// Simulates calls between the devices of Nora and Hana.
class CallsTest : public testing::Test {
protected:
    void send(ChannelClient& device, const QString& name, const QString& signal, const QString& to = {}) {
        QJsonObject payload{{"conversation_id", chat}, {"signal", signal}, {"device_id", name}};
        if (!to.isEmpty())
            payload["to_device_id"] = to;
        if (signal == "offer" || signal == "answer")
            payload["sdp"] = "v=0";
        if (signal == "join")
            payload["call_type"] = "video";
        device.send("call.signal", payload, {{"target", QJsonObject{{"conversation_id", chat}}}});
        // The ping is answered after the signal has been handled.
        device.send("ping", {});
        EXPECT_FALSE(device.receive("pong").isUndefined());
    }
    bool rings(const QString& device) {
        return hana
            .get("/calls/invitation?conversation_id=" + chat + "&caller_id=" + service.id("nora") +
                 "&device_id=" + device)["ringing"]
            .toBool();
    }
    std::vector<QJsonObject> lines() const {
        std::vector<QJsonObject> lines;
        for (const auto* message : service.chats.history(chat))
            lines.push_back(message->content["data"].toObject());
        return lines;
    }
    static QJsonObject line(const QString& outcome, std::optional<int> seconds = {}) {
        return service::callContent(true, outcome, seconds)["data"].toObject();
    }

    Service service;
    const QString chat = service.direct("nora", "hana");
    ApiClient nora{service, "nora"}, hana{service, "hana"};
    ChannelClient caller{service, nora}, callee{service, hana};
};

} // namespace

TEST_F(CallsTest, AddTheirOutcomeToTheChat) {
    send(caller, "a1", "join");
    EXPECT_TRUE(rings("a1"));
    EXPECT_FALSE(rings("a2"));
    send(caller, "a1", "leave");
    EXPECT_FALSE(rings("a1"));
    send(caller, "a1", "join");
    EXPECT_FALSE(rings("a1")) << "a late signal calls again";

    send(caller, "a2", "join");
    send(callee, "b2", "decline", "a2");
    send(caller, "a2", "leave");

    send(caller, "a3", "join");
    send(callee, "b3", "join", "a3");
    EXPECT_FALSE(rings("a3"));
    send(caller, "a3", "offer", "b3");
    send(callee, "b3", "answer", "a3");
    service.world.advance(65s);
    send(callee, "other", "leave");
    send(callee, "b3", "leave");
    send(caller, "a3", "leave");

    send(caller, "a4", "join");
    send(callee, "b4", "join", "a4");
    send(caller, "a4", "leave");
    EXPECT_EQ(lines(),
              (std::vector{line("missed"), line("declined"), line("answered", 65), line("answered")}));
    EXPECT_EQ(service.chats.history(chat).back()->author, service.id("nora"));
}

TEST_F(CallsTest, EndIfTheCallerDisappears) {
    service.calls.timeout = 40ms;
    send(caller, "a1", "join");
    EXPECT_FALSE(callee.receive("call.signal").isUndefined());
    const auto signal = callee.receive("call.signal")["payload"];
    EXPECT_EQ(signal["signal"], "leave");
    EXPECT_EQ(signal["device_id"], "a1");
    EXPECT_EQ(lines(), std::vector{line("missed")});
    // Only the person who was called gets an unread message.
    for (auto* client : {&nora, &hana}) {
        const auto row = client->get("/conversations/inbox")["items"][0];
        EXPECT_EQ(row["unread_count"], client == &hana ? 1 : 0);
        EXPECT_EQ(row["last_message_preview"], client == &hana ? "Missed video call" : "No answer");
    }
}

TEST_F(CallsTest, AreRefusedForAgentsGroupsAndBlockedPeople) {
    service.agent("Atlas", "nora");
    const auto refused = [&](const QString& chat) {
        caller.send("call.signal", {{"conversation_id", chat}, {"signal", "join"}, {"device_id", "a1"}});
        return caller.receive("error")["payload"]["status"].toInt();
    };
    EXPECT_EQ(refused(service.direct("nora", "atlas")), 400);
    EXPECT_EQ(refused(service.group("Book club", {"nora", "hana"})), 400);
    service.contacts.block(service.id("hana"), service.id("nora"), true);
    EXPECT_EQ(refused(chat), 403);
    EXPECT_TRUE(callee.receive("call.signal", 30ms).isUndefined());
}
