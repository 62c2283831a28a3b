#include "AnsweringScript.h"
#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

/// Nora calls her agent. A script answers instead of the program that speaks.
class VoiceSessionsTest : public testing::Test {
protected:
    void SetUp() override {
        service.agents.answer = [](const auto&, const auto&) {
            return "I found **two**:\n\n| Leaves | Arrives |\n|:--|:--|\n| 07:34 | 11:02 |";
        };
        service.agents.hesitation = service.agents.thinkingTime = 1ms;
        service.world.credits.add({.id = "c", .account = service.id("nora"), .amount = 25});
        service.voices.program = script.path;
    }

    ApiClient::Answer begin(const QString& attempt = service::newId()) {
        return nora.post(path + "/sessions", {{"sdp", "theirs"},
                                              {"conversation_id", chat},
                                              {"assistant_id", *agent.assistant},
                                              {"attempt_id", attempt}});
    }
    /// Returns the events of an ended session after the one with this id.
    QByteArray events(const QString& session, const QByteArray& after = "0-0") {
        QNetworkRequest request("https://" + service.server.host() + "/api/v1" + path + "/sessions/" +
                                session + "/events");
        auto tls = QSslConfiguration::defaultConfiguration();
        tls.addCaCertificates(service.server.authority());
        request.setSslConfiguration(tls);
        request.setRawHeader("Authorization", "Bearer " + nora.token.toUtf8());
        request.setRawHeader("Last-Event-ID", after);
        const std::unique_ptr<QNetworkReply> reply(network.get(request));
        QByteArray read;
        EXPECT_TRUE(waitUntil([&] {
            read += reply->readAll();
            return read.contains("hangup");
        }));
        return read;
    }

    const AnsweringScript script;
    Service service;
    const service::Account agent = service.agent("Atlas", "nora");
    const QString chat = service.direct("nora", "atlas"), path = "/voice/openai/live";
    ApiClient nora{service, "nora"}, hana{service, "hana"};
    QNetworkAccessManager network;
};

} // namespace

TEST_F(VoiceSessionsTest, AreChargedByTheMinuteAndAddTheirTranscriptToTheChat) {
    const auto attempt = service::newId();
    const auto begun = begin(attempt);
    EXPECT_EQ(begun["transport"]["sdp"], "mine");
    const auto id = begun["session"]["id"].toString();
    EXPECT_EQ(begin(attempt)["session"]["id"], id) << "a repeated request begins another call";

    const auto charge = [&] { return nora.post("/voice/consume", {{"minutes", 1}}).status; };
    EXPECT_EQ(charge(), 200);
    EXPECT_EQ(charge(), 200);
    EXPECT_EQ(service.world.creditsOf(service.id("nora")), 15) << "a repeated request costs again";
    service.world.advance(60s);
    EXPECT_EQ(charge(), 200);
    service.world.advance(60s);
    EXPECT_EQ(charge(), 402);

    const auto session = path + "/sessions/" + id;
    EXPECT_EQ(hana.post(session + "/close").status, 404);
    EXPECT_EQ(nora.post(path + "/attempts/" + attempt + "/close").status, 200);
    EXPECT_EQ(nora.post(session + "/close").status, 200);
    const QJsonObject turn{{"chunk_id", service::newId()},
                           {"speaker", "assistant"},
                           {"start_ms", 1200},
                           {"end_ms", 2400},
                           {"delta", "Hello Nora!"}};
    EXPECT_EQ(nora.post(session + "/transcript", turn).status, 200);
    EXPECT_EQ(nora.post(session + "/transcript", turn).status, 200);

    const auto& history = service.chats.history(chat);
    ASSERT_EQ(history.size(), 2);
    EXPECT_EQ(history[0]->content["data"]["duration_seconds"], 120);
    EXPECT_EQ(history[0]->content["data"]["session_id"], id);
    EXPECT_EQ(history[1]->content["fragment"]["start_ms"], 1200);
    EXPECT_EQ(history[1]->author, agent.id);
    const auto row = nora.get("/conversations/inbox")["items"][0];
    EXPECT_EQ(row["unread_count"], 0);
    EXPECT_EQ(row["last_message_preview"], "Voice call");
}

TEST_F(VoiceSessionsTest, ReportTheAgentsAnswersUntilTheyEnd) {
    const auto id = begin()["session"]["id"].toString();
    const auto request = "voice-thread:live:" + *agent.assistant + ':' + id + ':' + service::newId();
    const auto asked = nora.post(
        "/vyn/conversations/" + chat + "/chat",
        {{"request_id", request},
         {"mode", "personal"},
         {"assistant_id", *agent.assistant},
         {"voice_context", "assistant: What can I do?\nuser: Find a train."},
         {"content",
          QJsonObject{{"content_type", "text"},
                      {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "Find a train."}}}}}}});
    EXPECT_EQ(asked.status, 200);
    EVENTUALLY(service.chats.history(chat).size() == 2);
    // A new call replaces the first one.
    const auto next = begin()["session"]["id"].toString();

    const auto all = events(id);
    EXPECT_TRUE(all.contains("id: 1-0\ndata: {"));
    EXPECT_TRUE(all.contains("I found two: The rest is in our chat."));
    EXPECT_TRUE(all.contains(request.toUtf8()));
    EXPECT_FALSE(events(id, "1-0").contains("I found two"));
    EXPECT_EQ(nora.post(path + "/sessions/" + next + "/close").status, 200);
}

TEST_F(VoiceSessionsTest, EndWhenTheSpeakingProgramCrashes) {
    const auto id = begin()["session"]["id"].toString();
    script.crash();
    EXPECT_TRUE(events(id).contains("hangup"));
    service.voices.program += ".missing";
    EXPECT_EQ(begin().status, 503);
    EXPECT_EQ(nora.get(path + "/voices")["default_voice_id"], "brook");
}
