#include "VynComputer.h"

#include "CapturedLog.h"
#include "ChatDeliveryQueue.h"
#include "ChatEvents.h"
#include "ChatStore.h"
#include "Files.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "SignedInUser.h"
#include "TestTool.h"
#include "VynCreation.h"
#include "VynReplyRetries.h"

#include <QJsonDocument>
#include <gmock/gmock.h>

using service::Fault;
using testing::HasSubstr;

namespace {

const QByteArray profileRoute = "/api/v1/me/assistants";
const QByteArray pairingRoute = "/api/v1/me/assistants/{assistant}/runtime-pairings";
const QByteArray cancelRoute = "/api/v1/me/assistant-runtime-pairings/cancel";

/// Nora's agent Quill, and the agent tool on this computer.
class VynComputerTest : public testing::Test {
protected:
    VynComputerTest() { tool.signIn(nora.service.id("nora")); }

    service::Server& server() { return nora.service.server; }
    /// The agent tool waits until the test calls `redeem`, and then prints the result or runs `exit`.
    void letPair(const QString& exit = "") {
        tool.runScript("agent create", "while [ ! -e \"$folder/redeemed\" ]; do sleep 0.02; done\n" +
                                           (exit.isEmpty() ? "cat \"$folder/redeemed\"" : exit));
    }
    void redeem(int call = 1) {
        EVENTUALLY(tool.calls().filter("agent create").size() == call);
        const auto code = created().section("--pair ", 1).section(' ', 0, 0);
        nora.service.runtimes.redeem(code, nora.service.person("nora"),
                                     {.client = "client",
                                      .machine = tool.machine,
                                      .host = "studio",
                                      .engines = {{.id = "vyn"}, {.id = "codex"}}});
        tool.bind(tool.cli.workspace(vyn.id), vyn.id, "own");
        const QJsonObject pairing{{"status", "bound"},
                                  {"assistantId", vyn.id},
                                  {"conversationId", vyn.chat},
                                  // The id may be written differently than in the service.
                                  {"machineId", tool.machine.toUpper()}};
        Files::write(tool.cli.home + "/bin/redeemed",
                     compactJson(QJsonObject{{"ok", true}, {"pairing", pairing}}));
    }
    QString created() {
        const auto calls = tool.calls().filter("agent create");
        return calls.isEmpty() ? QString() : calls.last();
    }
    void settles(VynComputer::State state) { EVENTUALLY(computer().state == state) << computer().state; }

    VynComputer& computer() { return *nora.session().get<VynCreation>().computer(vyn); }

    SignedInUser nora;
    TestTool tool;
    const service::Account& quill = nora.service.agent("Quill", "nora");
    const VynIdentity vyn{
        .id = *quill.assistant, .chat = nora.service.direct("nora", "quill"), .agent = quill.id};
};

} // namespace

TEST_F(VynComputerTest, SetsUpAnAgentOnThisComputer) {
    letPair();
    computer().connectHere();
    EXPECT_TRUE(computer().showInChat);
    EXPECT_EQ(computer().state, VynComputer::SettingUp);
    // Other actions are ignored during the setup.
    computer().check();
    EXPECT_EQ(computer().state, VynComputer::SettingUp);
    redeem();
    settles(VynComputer::Local);
    EXPECT_FALSE(computer().showInChat);
    EXPECT_TRUE(tool.cli.isHere(*computer().target.value()));
    EXPECT_THAT(created().toStdString(), HasSubstr("--account own"));
    EXPECT_TRUE(server().requests("POST", cancelRoute).empty());
}

TEST_F(VynComputerTest, IgnoresAFailureAfterTheAgentWasBound) {
    letPair("exit 1");
    computer().connectHere();
    redeem();
    settles(VynComputer::Local);
    EXPECT_TRUE(server().requests("POST", cancelRoute).empty());
}

TEST_F(VynComputerTest, CancelsTheCodeOfAFailedPairing) {
    tool.runScript("agent create", "exit 1");
    computer().connectHere();
    settles(VynComputer::Problem);
    EXPECT_EQ(computer().problem, "Couldn’t finish setup on this computer.");
    EXPECT_TRUE(computer().showInChat);
    const auto cancelled = server().requests("POST", cancelRoute);
    ASSERT_EQ(cancelled.size(), 1u);
    EXPECT_THAT(created().toStdString(),
                HasSubstr("--pair " + cancelled.front().json()["pairing_code"].toString().toStdString()));

    // Retrying starts from the beginning.
    letPair();
    computer().retry();
    EXPECT_EQ(computer().state, VynComputer::SettingUp);
    redeem(2);
    settles(VynComputer::Local);
}

TEST_F(VynComputerTest, DoesNotRedeemAnExpiredCode) {
    for (const auto* expires : {"2020-01-31T09:30:00Z", "soon"}) {
        const QJsonObject code{{"pairing_code", QString("p").repeated(30)}, {"expires_at", expires}};
        server().fault("POST", pairingRoute,
                       {.kind = Fault::refused, .status = 200, .body = compactJson(code)});
        computer().connectHere();
        settles(VynComputer::Problem);
        EXPECT_EQ(computer().problem, "Couldn’t finish setup on this computer.");
    }
    EXPECT_TRUE(created().isEmpty());
    EXPECT_TRUE(server().requests("POST", cancelRoute).empty());
}

TEST_F(VynComputerTest, DeterminesWhereAnAgentRuns) {
    const auto sandbox = service::newId();
    const QJsonObject here{{"kind", "local"},
                           {"agent_name", "quill"},
                           {"machine_id", tool.machine},
                           {"conversation_id", vyn.chat}};
    const QJsonObject cloud{{"kind", "sandbox"}, {"sandbox_id", sandbox}};
    const auto setup = [](const char* state) { return QJsonObject{{"state", state}}; };
    const std::tuple<VynComputer::State, QJsonObject, QJsonObject> cases[]{
        {VynComputer::Available, {}, {{"runtime_target", QJsonObject{{"kind", "local"}}}}},
        {VynComputer::Local, {{"setup_state", setup("failed")}}, {{"runtime_target", here}}},
        {VynComputer::RetryCloud, {{"setup_state", setup("failed")}}, {}},
        {VynComputer::Cloud, {{"sandbox_id", sandbox}}, {{"runtime_target", cloud}}},
        {VynComputer::Interrupted, {{"sandbox_id", sandbox}}, {{"left_runtime_target", here}}}};
    for (const auto& [state, more, settings] : cases) {
        QJsonObject profile{{"id", vyn.id},
                            {"creator_user_id", nora.service.id("nora")},
                            {"account_user_id", vyn.agent},
                            {"conversation_id", vyn.chat}};
        for (const auto& key : more.keys())
            profile[key] = more[key];
        auto runtime = settings;
        runtime["runtime"] = "cli";
        profile["settings"] = runtime;
        server().fault("GET", profileRoute,
                       {.kind = Fault::refused, .status = 200, .body = compactJson(QJsonArray{profile})});
        computer().check();
        EXPECT_EQ(computer().state, VynComputer::Checking);
        EXPECT_FALSE(computer().movable);
        settles(state);
        EXPECT_EQ(computer().movable, state != VynComputer::Available && state != VynComputer::RetryCloud);
        EXPECT_EQ(computer().reachable, state == VynComputer::Local);
    }
}

TEST_F(VynComputerTest, WaitsThreeMinutesForTheSetup) {
    ManualClock clock;
    nora.service.runtimes.setupTime = 1h;
    nora.service.runtimes.setUpInCloud(quill);
    computer().check();
    EVENTUALLY((clock.advance(1s), computer().state == VynComputer::Problem));
    EXPECT_EQ(computer().problem, "Setup is still in progress.");
    EXPECT_EQ(server().requests("GET", profileRoute).size(), 61u);

    // The service reports that the setup has failed, and the person starts it again.
    auto place = nora.service.world.placeOf(quill.id);
    place.setup = "failed";
    nora.service.world.places.add(place);
    computer().check();
    EVENTUALLY(computer().state == VynComputer::RetryCloud);
    nora.service.runtimes.setupTime = 1ms;
    computer().retryCloud();
    EVENTUALLY((clock.advance(1s), computer().state == VynComputer::Cloud));
    EXPECT_TRUE(computer().waitingForGreeting);
    clock.advance(30s);
}

TEST_F(VynComputerTest, LogsTheStepThatHasFailed) {
    CapturedLog log("VynComputer", {vyn.id, vyn.chat});
    server().fault("GET", profileRoute, {.kind = Fault::refused, .status = 200, .body = "[]"});
    computer().check();
    settles(VynComputer::Problem);
    EXPECT_EQ(computer().problem, "This is no longer available to your account.");
    ASSERT_EQ(log.lines().size(), 1);
    EXPECT_THAT(log.lines().first().toStdString(),
                testing::MatchesRegex("Failed profile for attempt [0-9A-F-]{36}, code 2"));
}

// Moving

TEST_F(VynComputerTest, MovesAnAgentFromTheCloudToThisComputer) {
    nora.service.runtimes.setupTime = 1ms;
    nora.service.runtimes.setUpInCloud(quill);
    EVENTUALLY(nora.service.world.placeOf(quill.id).bound);
    computer().check();
    settles(VynComputer::Cloud);
    const auto place = *computer().placement.value();
    letPair();
    computer().move(place);
    // The second call does nothing, because the move has already begun.
    computer().move(place);
    redeem();
    settles(VynComputer::Local);
    const auto asked = server().requests("POST", pairingRoute);
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked.front().json()["replaces_sandbox_id"],
              std::get<VynPlacement::Cloud>(place.place).sandbox.toString(QUuid::WithoutBraces));
    EXPECT_EQ(nora.service.world.sandboxes.size(), 0u);
}

// Reconnecting

namespace {

class ReconnectionTest : public VynComputerTest {
protected:
    ReconnectionTest() {
        nora.service.world.accounts.edit(quill.id).computer = {
            .client = "client", .machine = tool.machine, .host = "studio", .workspace = "quill"};
        tool.bind("quill", vyn.id, "older");
        tool.answer("agent status",
                    {{"agents", QJsonArray{QJsonObject{{"agent", "quill"}, {"runtime", runtime}}}}});
        auto& events = nora.session().get<ChatEvents>();
        listening.start(events.listen());
        EVENTUALLY(events.isOpen());
        computer().check();
        settles(VynComputer::Local);
    }
    void setAway(bool away) { nora.service.world.places.add({.id = quill.id, .away = away}); }

    const QJsonObject runtime{{"clientRunning", false}, {"state", "stopped"}};
    TaskScope listening;
};

} // namespace

TEST_F(ReconnectionTest, RestartsTheAgentsProcess) {
    setAway(true);
    tool.answer("agent restart", {{"success", true}, {"agentName", "quill"}});
    TaskScope page;
    page.start(computer().reconnect());
    EVENTUALLY(computer().reconnecting);
    EXPECT_THROW(await(computer().reconnect()), NetworkError);
    // The page closes and opens again.
    page.abandonAll();
    computer().check();
    EXPECT_EQ(computer().state, VynComputer::Local);
    EVENTUALLY(!computer().reconnecting);
    EXPECT_EQ(tool.calls().filter("agent restart").size(), 1);
    EXPECT_EQ(tool.calls().filter("--profile older auth").size(), 1) << "uses the sign-in of the workspace";

    tool.answer("agent restart", {{"success", false}, {"agentName", "quill"}});
    EXPECT_THROW(await(computer().reconnect()), VynCLI::Failure);
    EXPECT_FALSE(computer().reconnecting);
}

TEST_F(ReconnectionTest, RetryingAMessageRestartsTheAgent) {
    nora.service.agents.answer = [](const auto&, const auto&) { return QStringLiteral("Here."); };
    setAway(true);
    auto& store = nora.session().get<ChatStore>();
    await(store.inbox.load({}));
    const auto conversation = store.conversation(*store.inbox.row(vyn.chat));
    conversation->outbox.edit([](auto& outbox) { outbox.push_back({.draft = {.text = "Still there?"}}); });
    nora.session().get<ChatDeliveryQueue>().deliver(conversation);
    auto& retries = nora.session().get<VynReplyRetries>();
    const auto tells = [&](const QString& status) {
        return waitUntil(
            [&] { return retries.first(vyn.chat) && retries.first(vyn.chat)->status == status; });
    };
    ASSERT_TRUE(tells("Saved. Vyn is off on this computer."));
    const auto id = retries.first(vyn.chat)->id;
    await(retries.retry(id, conversation));
    EXPECT_TRUE(tells("Vyn is still off. Reconnect in Computer."));

    tool.runScript("agent restart",
                   "while [ ! -e \"$folder/back\" ]; do sleep 0.02; done; cat \"$folder/back\"");
    retries.beginRetry(id, conversation);
    EVENTUALLY(tool.calls().filter("agent restart").size() == 2);
    setAway(false);
    Files::write(tool.cli.home + "/bin/back", R"({"success": true, "agentName": "quill"})");
    EVENTUALLY(!retries.first(vyn.chat));
}

TEST_F(ReconnectionTest, DoesNotRestartARunningAgent) {
    const auto calls = tool.calls().size();
    await(computer().reconnect());
    EXPECT_EQ(tool.calls().size(), calls);
    // The agent has been moved to another computer in the meantime.
    nora.service.world.accounts.edit(quill.id).computer->machine = service::newId();
    EXPECT_THROW(await(computer().reconnect()), NetworkError);
    EXPECT_EQ(tool.calls().size(), calls);
}
