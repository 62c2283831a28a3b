#include "PendingVoiceCalls.h"
#include "ChatEvents.h"
#include "RecentChats.h"
#include "SignedInUser.h"

#include <QDir>
#include <QPointer>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const QByteArray sessionRoute = "/api/v1/voice/openai/live/sessions/{session}/close";
const QByteArray attemptRoute = "/api/v1/voice/openai/live/attempts/{attempt}/close";
const QByteArray transcriptRoute = "/api/v1/voice/openai/live/sessions/{session}/transcript";

/// Nora has talked with her agent.
class PendingVoiceCallsTest : public testing::Test {
protected:
    PendingVoiceCallsTest() {
        for (const auto& route : {sessionRoute, attemptRoute})
            server.route("POST", route, [this](const service::Request& request, const service::Reply& reply) {
                told += "close " + request.segment("session") + request.segment("attempt");
                tokens += request.header("authorization");
                reply.json(QJsonObject());
            });
        server.route(
            "POST", transcriptRoute, [this](const service::Request& request, const service::Reply& reply) {
                told += request.json()["delta"].toString() + ' ' + request.json()["chunk_id"].toString();
                reply.json(QJsonObject());
            });
    }
    QStringList left() const {
        RecentChats::worker().finish();
        return QDir(folder).entryList(QDir::Files);
    }
    void leave(const PendingVoiceCall& call) const { call.save(folder); }
    /// Restarts the program, and waits until all sessions are completed.
    void restart() {
        nora.restart().get<PendingVoiceCalls>();
        EVENTUALLY(left().isEmpty());
    }
    void refuse(const QByteArray& route, int status, int times = Fault::always) {
        server.fault("POST", route, {.kind = Fault::refused, .status = status, .times = times});
    }
    size_t asked(const QByteArray& route) { return server.requests("POST", route).size(); }

    ManualClock clock;
    SignedInUser nora;
    service::Server& server = nora.service.server;
    const QString folder = RecentChats(nora.session().account.id).directory + "/PendingCalls";
    QStringList told;
    QByteArrayList tokens;
    const PendingVoiceCall call{
        .attempt = QUuid::createUuid(),
        .liveID = "live_1",
        .turns = {{"c1", "user", 0, 900, "Hello"}, {"c2", "assistant", 1000, 1500, "Hi"}}};
};

/// A call that lasts until the account's session ends.
struct RunningCall : SessionPart {
    using SessionPart::SessionPart;
    void end() override { session.get<PendingVoiceCalls>().finish(call, "own token"); }
    PendingVoiceCall call;
};

} // namespace

TEST_F(PendingVoiceCallsTest, CompletesSessionsFromEarlierRuns) {
    const PendingVoiceCall unanswered{.attempt = QUuid::createUuid()};
    leave(call);
    restart();
    EXPECT_THAT(told, ElementsAre("close live_1", "Hello c1", "Hi c2"));
    told.clear();
    leave(unanswered);
    restart();
    EXPECT_THAT(told, ElementsAre("close " + unanswered.attempt.toString(QUuid::WithoutBraces)));
}

TEST_F(PendingVoiceCallsTest, IgnoresInvalidFiles) {
    leave(call);
    const auto name = left().constFirst();
    const auto written = [&](const QString& file, const QString& from = {}, const QString& to = {}) {
        auto text = QString::fromUtf8(*Files::read(folder + '/' + name));
        Files::write(folder + '/' + file, text.replace(from, to).toUtf8());
    };
    const auto other = QUuid::createUuid().toString(QUuid::WithoutBraces);
    const auto third = QUuid::createUuid().toString(QUuid::WithoutBraces);
    written("notes");
    written(other);
    written(third, "live_1", "../live");
    Files::write(folder + '/' + third + 'x', "{}");
    EXPECT_THAT(PendingVoiceCall::load(folder), ElementsAre(call));
    // A file name in lower case is accepted, too.
    Files::move(folder + '/' + name, folder + '/' + name.toLower());
    EXPECT_THAT(PendingVoiceCall::load(folder), ElementsAre(call));
    call.remove(folder);
    EXPECT_THAT(PendingVoiceCall::load(folder), IsEmpty());
    EXPECT_THAT(left(), SizeIs(4));
}

TEST_F(PendingVoiceCallsTest, RetriesATurnWithTheSameId) {
    leave(call);
    refuse(transcriptRoute, 500, 2);
    nora.restart().get<PendingVoiceCalls>();
    EVENTUALLY(asked(transcriptRoute) == 1);
    for (size_t sent = 1; sent < 3; ++sent) {
        runReadyTasks();
        EVENTUALLY((clock.advance(100ms), asked(transcriptRoute) > sent));
    }
    EVENTUALLY(left().isEmpty());
    EXPECT_THAT(told, ElementsAre("close live_1", "Hello c1", "Hi c2"));
}

TEST_F(PendingVoiceCallsTest, ForgetsSessionsThatTheServiceDoesNotKnow) {
    const struct {
        QByteArray route;
        int status;
        bool stays;
        size_t requests;
    } cases[] = {{sessionRoute, 404, false, 3},
                 {sessionRoute, 500, true, 3},
                 {transcriptRoute, 403, false, 1},
                 {transcriptRoute, 500, true, 7}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.route.toStdString() + ' ' + std::to_string(each.status));
        const auto before = asked(each.route);
        leave(call);
        refuse(each.route, each.status);
        auto& calls = nora.restart().get<PendingVoiceCalls>();
        EVENTUALLY((clock.advance(1s), asked(each.route) == before + each.requests));
        EVENTUALLY(!calls.isBusy());
        clock.advance(120s);
        EXPECT_EQ(left().size(), each.stays ? 1 : 0);
        EXPECT_EQ(asked(each.route), before + each.requests);
        server.removeFault("POST", each.route);
    }
    // The remaining session is completed when the channel connects again, without a restart.
    auto& events = nora.session().get<ChatEvents>();
    told.clear();
    Q_EMIT events.received(ChatEvent("connected"));
    EVENTUALLY(left().isEmpty());
    EXPECT_THAT(told, ElementsAre("close live_1", "Hello c1", "Hi c2"));
}

TEST_F(PendingVoiceCallsTest, DoesNotCompleteARunningSession) {
    const auto session = nora.restart();
    auto& calls = session.get<PendingVoiceCalls>();
    await(calls.begin(call.attempt));
    EXPECT_THAT(left(), SizeIs(1));
    Q_EMIT session.get<ChatEvents>().received(ChatEvent("connected"));
    calls.update(call);
    left();
    for (int turn = 0; turn < 20; ++turn)
        QCoreApplication::processEvents();
    EXPECT_THAT(told, IsEmpty());
    calls.finish(call, "token");
    EVENTUALLY(left().isEmpty());
    EXPECT_THAT(told, ElementsAre("close live_1", "Hello c1", "Hi c2"));
}

TEST_F(PendingVoiceCallsTest, KeepsTheTranscriptUntilTheAccountReturns) {
    const auto session = nora.session();
    server.fault("POST", sessionRoute, {.kind = Fault::held});
    const QPointer calls = &session.get<PendingVoiceCalls>();
    await(calls->begin(call.attempt));
    calls->finish(call, "own token");
    EVENTUALLY(asked(sessionRoute) == 1);
    await(nora.app.requestCode("hana@example.com"));
    await(nora.app.verify("hana@example.com", nora.service.code("hana@example.com")));
    EVENTUALLY(asked(sessionRoute) == 2);
    server.removeFault("POST", sessionRoute);
    EVENTUALLY(!calls);
    EXPECT_THAT(told, ElementsAre("close live_1"));
    EXPECT_THAT(tokens, ElementsAre("Bearer own token"));
    EXPECT_THAT(left(), SizeIs(1));
}

TEST_F(PendingVoiceCallsTest, ClosesTheCallWhenTheAccountChanges) {
    const auto session = nora.session();
    const QPointer calls = &session.get<PendingVoiceCalls>();
    await(calls->begin(call.attempt));
    session.get<RunningCall>().call = call;
    await(nora.app.requestCode("hana@example.com"));
    await(nora.app.verify("hana@example.com", nora.service.code("hana@example.com")));
    EVENTUALLY(!calls);
    EXPECT_THAT(told, ElementsAre("close live_1"));
    EXPECT_THAT(tokens, ElementsAre("Bearer own token"));
    EXPECT_THAT(left(), SizeIs(1));
}

TEST_F(PendingVoiceCallsTest, SigningOutDeletesTheTranscript) {
    const auto session = nora.session();
    const QPointer calls = &session.get<PendingVoiceCalls>();
    await(calls->begin(call.attempt));
    session.get<RunningCall>().call = call;
    await(nora.app.signOut());
    EVENTUALLY(!calls);
    EXPECT_THAT(told, ElementsAre("close live_1"));
    EXPECT_THAT(left(), IsEmpty());
}
