#include "VynVoice.h"

#include "CallPeer.h"
#include "CallVoices.h"
#include "KeyValueStore.h"
#include "MediaDevices.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "SignedInUser.h"

#include <QDir>
#include <QSignalSpy>
#include <gmock/gmock.h>

using service::Fault;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QByteArray live = "/api/v1/voice/openai/live";
const QByteArray sessionsRoute = live + "/sessions";
const QByteArray eventsRoute = live + "/sessions/{session}/events";
const QByteArray consumeRoute = "/api/v1/voice/consume";
const QByteArray chatRoute = "/api/v1/vyn/conversations/{id}/chat";

/// Nora talks with her agent, whose voice is the other end of a real connection.
class VynVoiceTest : public testing::Test {
protected:
    VynVoiceTest() {
        MediaDevices::current() = {.microphone = "audiotestsrc is-live=true wave=silence",
                                   .loudspeaker = "fakesink sync=true"};
        agent.openChannel("oai-events");
        QObject::connect(&agent, &CallPeer::received, [this](const QByteArray& text) {
            const auto message = parseJson(text);
            heard += message["type"].toString().section('.', 1, 1) + ' ' +
                     message["delegation_id"].toString("-") + ' ' + message["content"].toString();
        });
        server.route("POST", sessionsRoute,
                     [this](const service::Request& request, const service::Reply& reply) {
                         answering.start(answer(request.json()["sdp"].toString(), reply));
                     });
        server.route("GET", eventsRoute, [this](const service::Request&, const service::Reply& reply) {
            updates = reply.stream();
        });
        server.route("POST", consumeRoute,
                     [](const service::Request&, const service::Reply& reply) { reply.json(QJsonObject()); });
        server.route("POST", chatRoute, [this](const service::Request&, const service::Reply& reply) {
            reply.json(QJsonObject{{"message_id", "message"}, {"dispatch_status", dispatch}});
        });
        for (const auto& path : {live + "/sessions/{session}/close", live + "/attempts/{attempt}/close",
                                 live + "/sessions/{session}/transcript"})
            server.route("POST", path, [this](const service::Request& request, const service::Reply& reply) {
                told += request.body.isEmpty() ? QString("closed") : request.json()["delta"].toString();
                reply.json(QJsonObject());
            });
    }
    ~VynVoiceTest() override {
        finish();
        MediaDevices::current() = {};
    }

    Task<> answer(QString offer, service::Reply reply) {
        const auto answer = co_await agent.answer(offer);
        reply.json(QJsonObject{{"session", QJsonObject{{"id", session}}},
                               {"transport", QJsonObject{{"type", transport}, {"sdp", answer}}}});
    }
    void connect() {
        QSignalSpy opened(&agent, &CallPeer::channelOpened);
        await(voice->connect(person));
        EVENTUALLY(opened.size() == 1);
    }
    /// Ends the conversation like `Call` does, and waits until it is completed.
    void finish() {
        voice->finish();
        person->close();
        EVENTUALLY(left().isEmpty());
    }
    void begin() {
        connect();
        tell("started");
        EVENTUALLY(ready.size() == 1 && updates);
    }
    void tell(const QString& type, QJsonObject event = {}) {
        event["type"] = "session." + type;
        if (type == "started")
            event["event_id"] = "start";
        agent.send(compactJson(event));
    }
    void say(const QString& speaker, const QString& text, int start) {
        tell(speaker + "_transcript.delta",
             {{"event_id", text}, {"delta", text}, {"start_ms", start}, {"end_ms", start + 100}});
        EVENTUALLY(voice->caption == text || voice->caption.value().endsWith(text));
    }
    void update(const QByteArray& id, const QByteArray& data) const {
        updates->write("id: " + id + "\r\ndata: " + data + "\r\n\r\n");
    }
    QStringList left() const {
        RecentChats::worker().finish();
        return QDir(folder).entryList(QDir::Files);
    }
    std::vector<service::Request> requests(const QByteArray& method, const QByteArray& route) {
        return server.requests(method, route);
    }

    ManualClock clock;
    SignedInUser nora;
    service::Server& server = nora.service.server;
    const QString folder = RecentChats(nora.session().account.id).directory + "/PendingCalls";
    QString session = "live_1";
    QString transport = "webrtc";
    QJsonValue dispatch = "queued";
    CallPeer agent{{}};
    const std::shared_ptr<CallPeer> person = std::make_shared<CallPeer>(CallPeer::Setup());
    const std::shared_ptr<VynVoice> voice = std::make_shared<VynVoice>(nora.session(), "room", "atlas");
    QSignalSpy ready{voice.get(), &VynVoice::ready};
    QSignalSpy noticed{voice.get(), &VynVoice::noticed};
    QSignalSpy ended{voice.get(), &VynVoice::ended};
    /// The messages that the agent has received, each as "kind delegation text".
    QStringList heard;
    std::optional<service::Stream> updates;
    /// What the service was sent after the end of the session.
    QStringList told;
    TaskScope answering;
};

} // namespace

TEST_F(VynVoiceTest, ChargesEachMinuteInAdvance) {
    KeyValueStore::standard().setValue<QString>(CallVoices::key(nora.session().account.id, "atlas"),
                                                "linden");
    connect();
    const auto wish = requests("POST", sessionsRoute).front().json();
    EXPECT_EQ(wish["voice"], QJsonValue("linden"));
    EXPECT_EQ(left(), QStringList(wish["attempt_id"].toString().toUpper()));
    voice->mute(true);
    EXPECT_THAT(requests("POST", consumeRoute), IsEmpty());

    tell("started");
    tell("started");
    EVENTUALLY(heard == QStringList("input_audio - "));
    EXPECT_EQ(ready.size(), 1);
    EXPECT_EQ(requests("POST", consumeRoute).size(), 1u);
    clock.advance(60s);
    EVENTUALLY(requests("POST", consumeRoute).size() == 2);
    server.fault("POST", consumeRoute, {.kind = Fault::refused, .status = 402});
    clock.advance(60s);
    EVENTUALLY(ended.size() == 1);
    EXPECT_EQ(ended[0][0], "Couldn’t confirm your voice allowance.");
}

TEST_F(VynVoiceTest, SendsRequestsToTheChat) {
    connect();
    say("input", "Book", 0);
    tell("delegation.created",
         {{"offset_ms", 900}, {"delegation", QJsonObject{{"id", "one"}, {"target", "client"}}}});
    say("input", " a train", 100);
    tell("started");
    EVENTUALLY(ready.size() == 1);
    agent.send("{");
    say("input", " to Porto", 200);
    EXPECT_THAT(requests("POST", chatRoute), IsEmpty());
    EVENTUALLY((clock.advance(50ms), heard.size() == 1));
    EXPECT_EQ(requests("POST", chatRoute).size(), 1u);
    const auto asked = requests("POST", chatRoute).front();
    EXPECT_EQ(asked.segment("id"), "room");
    EXPECT_EQ(QJsonValue(asked.json())["content"]["parts"][0]["text"], QJsonValue("Book a train to Porto"));
    EXPECT_EQ(heard.back(), "thinking one Your Vyn received the request. Wait for a confirmed result.");

    dispatch = "none";
    say("input", " today", 300);
    EVENTUALLY((clock.advance(50ms), noticed.size() == 1));
    EVENTUALLY(heard.size() == 2);
    EXPECT_EQ(heard.back(),
              "commentary one The request could not be confirmed. Check the conversation before retrying.");
    // The failed request isn't sent again until the person adds something.
    clock.advance(1s);
    EXPECT_EQ(requests("POST", chatRoute).size(), 2u);
    dispatch = "queued";
    say("input", " please", 400);
    EVENTUALLY((clock.advance(50ms), heard.size() == 3));
    EXPECT_EQ(QJsonValue(requests("POST", chatRoute).back().json())["content"]["parts"][0]["text"],
              QJsonValue("Book a train to Porto today please"));
}

TEST_F(VynVoiceTest, ResumesUpdatesAfterAnInterruption) {
    begin();
    update("1-0", R"({"type":"reply","text":"Booked.","say":true})");
    update("2-0", R"({"text":"unreadable"})");
    update("3-0", R"({"type":"note","text":"Coach 4"})");
    EVENTUALLY(heard.size() == 2);
    EXPECT_THAT(heard, ElementsAre("commentary - Vyn update (reply)\nBooked.",
                                   "thinking - Vyn update (note)\nCoach 4"));
    updates->cut();
    updates.reset();
    EVENTUALLY((clock.advance(100ms), updates));
    const auto asked = requests("GET", eventsRoute);
    EXPECT_EQ(asked[0].header("last-event-id"), "0-0");
    EXPECT_EQ(asked[1].header("last-event-id"), "3-0");
    update("4-0", R"({"type":"hangup"})");
    EVENTUALLY(ended.size() == 1);
    clock.advance(5s);
    EXPECT_EQ(requests("GET", eventsRoute).size(), 2u);
}

TEST_F(VynVoiceTest, StoresTheTranscriptDuringTheCall) {
    connect();
    say("output", "Hello!", 0);
    say("input", "Hi", 2000);
    EVENTUALLY((clock.advance(100ms), PendingVoiceCall::load(folder).front().turns.size() == 2));
    const auto kept = PendingVoiceCall::load(folder).front();
    EXPECT_EQ(kept.liveID, "live_1");
    voice->finish();
    EXPECT_EQ(PendingVoiceCall::load(folder).front(), kept);
    finish();
    EXPECT_THAT(told, ElementsAre("closed", "Hello!", "Hi"));
    EVENTUALLY(heard == QStringList("close - "));
    EXPECT_THAT(ended, IsEmpty());
}

TEST_F(VynVoiceTest, EndsTheCallWhenTheVoiceHangsUp) {
    connect();
    agent.close();
    EVENTUALLY(ended.size() == 1);
    EXPECT_EQ(ended[0][0], "Voice connection closed");
}

TEST_F(VynVoiceTest, RejectsAnInvalidSession) {
    session = QString(221, 'a');
    EXPECT_THROW(await(voice->connect(person)), NetworkError);
    finish();
    EXPECT_THAT(told, ElementsAre("closed"));
}
