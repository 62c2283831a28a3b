#include "SampleCalls.h"
#include "AnsweringScript.h"
#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

/// Nora calls sample people, whom the service plays.
class SampleCallsTest : public testing::Test {
protected:
    SampleCallsTest() {
        service.voices.program = script.path;
        calls.rings = calls.hesitation = 1ms;
    }
    void send(const QString& chat, const QString& signal, const QString& to = {}) {
        QJsonObject payload{{"conversation_id", chat}, {"signal", signal}, {"device_id", "a1"}};
        if (!to.isEmpty())
            payload["to_device_id"] = to;
        if (signal == "offer")
            payload["sdp"] = "theirs";
        device.send("call.signal", payload, {{"target", QJsonObject{{"conversation_id", chat}}}});
    }
    QJsonValue receive() { return device.receive("call.signal")["payload"]; }
    QString outcome(const QString& chat) {
        EVENTUALLY(!service.chats.history(chat).empty() &&
                   service.chats.history(chat).back()->type() == "activity");
        return service.chats.history(chat).back()->content["data"]["outcome"].toString();
    }

    const AnsweringScript script;
    Service service;
    service::SampleCalls calls{service};
    ApiClient nora{service, "nora"};
    ChannelClient device{service, nora};
};

} // namespace

TEST_F(SampleCallsTest, AreAnsweredByMostAndDeclinedByOne) {
    const auto hana = service.direct("nora", "hana"), tomas = service.direct("nora", "tomas");
    send(hana, "join");
    const auto joined = receive();
    EXPECT_EQ(joined["signal"], "join");
    EXPECT_EQ(joined["to_device_id"], "a1");
    const auto other = joined["device_id"].toString();
    EXPECT_GT(other, "ffffffff") << "the caller would wait for an offer";
    send(hana, "offer", other);
    const auto answered = receive();
    EXPECT_EQ(answered["signal"], "answer");
    EXPECT_EQ(answered["sdp"], "mine");
    send(hana, "leave");
    EXPECT_EQ(outcome(hana), "answered");

    send(tomas, "join");
    EXPECT_EQ(receive()["signal"], "decline");
    EXPECT_EQ(outcome(tomas), "declined");
}

TEST_F(SampleCallsTest, ArriveWhenSomebodyAsksForThem) {
    const auto chat = service.direct("nora", "hana");
    const auto message = service.say(chat, "nora", "Can you call me? With video!");
    calls.read(*service.world.chats.find(chat), *service.world.messages.find(message));
    const auto ringing = receive();
    EXPECT_EQ(ringing["signal"], "join");
    EXPECT_EQ(ringing["call_type"], "video");
    EXPECT_TRUE(ringing["to_device_id"].isUndefined());
    const auto other = ringing["device_id"].toString();
    send(chat, "join", other);
    EXPECT_EQ(receive()["to_device_id"], "a1");
    send(chat, "offer", other);
    EXPECT_EQ(receive()["signal"], "answer");
    // The program that speaks has crashed.
    script.crash();
    EXPECT_EQ(receive()["signal"], "leave");
    EXPECT_EQ(outcome(chat), "answered");

    calls.read(*service.world.chats.find(chat), *service.world.messages.find(message));
    const auto again = receive();
    ASSERT_EQ(again["signal"], "join");
    ChannelClient otherDevice(service, nora);
    send(chat, "decline", again["device_id"].toString());
    EXPECT_EQ(otherDevice.receive("call.signal")["payload"]["signal"], "decline");
    EXPECT_EQ(otherDevice.receive("call.signal")["payload"]["signal"], "leave") << "it keeps ringing";
}
