#include "CloudMove.h"

#include "ChatEvents.h"
#include "Clock.h"
#include "CloudWorkers.h"
#include "NetworkError.h"
#include "SignedInUser.h"

#include <QJsonDocument>

using service::Fault;

namespace {

const QByteArray sandboxesRoute = "/api/v1/sandboxes";
const QByteArray bootstrapRoute = "/api/v1/sandboxes/{sandbox}/runtime/bootstrap";
const QByteArray selectionRoute = "/api/v1/me/assistants/{assistant}/cloud-computer";
const QString unavailable = "This is no longer available to your account.";
const QString unexpected = "Unexpected response. Try again.";

/// Nora's agent Atlas runs on her computer.
class CloudMoveTest : public testing::Test {
protected:
    CloudMoveTest() {
        nora.service.runtimes.setupTime = 1ms;
        world.accounts.edit(atlas).computer =
            service::Computer{.client = "program", .machine = "studio", .workspace = "atlas"};
        vyn = {.id = *world.accounts.find(atlas)->assistant,
               .chat = nora.service.direct("nora", "atlas"),
               .agent = atlas};
    }
    VynProfile profile() { return await(VynIdentity::profile(vyn, nora.session())); }
    std::optional<VynPlacement> placement() { return VynPlacement::of(profile()); }
    /// Moves the agent, and returns the error message, or an empty text if it has worked.
    QString move() {
        const auto now = profile();
        return move(now, *VynPlacement::of(now));
    }
    QString move(const VynProfile& from, const VynPlacement& source) {
        QString problem = "not ended";
        TaskScope scope;
        const auto task = scope.start([&]() -> Task<> {
            try {
                const auto moved = co_await CloudMove::run(vyn, from, source, nora.session());
                problem = VynPlacement::of(moved)->movesHere() ? "" : "not there";
            } catch (const std::exception& failure) {
                problem = describe(failure);
            }
        });
        EVENTUALLY((clock.advance(100ms), !task.isRunning()));
        return problem;
    }
    QString sandbox(const QString& status) {
        return world.sandboxes.add({.id = service::newId(), .agent = atlas, .status = status}).id;
    }
    size_t requests(const QByteArray& method, const QByteArray& route) {
        return nora.service.server.requests(method, route).size();
    }
    void fault(const QByteArray& method, const QByteArray& route, Fault fault) {
        nora.service.server.fault(method, route, std::move(fault));
    }
    static Fault answer(const QJsonObject& body) {
        return {.kind = Fault::refused, .status = 200, .body = QJsonDocument(body).toJson(), .times = 1};
    }

    ManualClock clock;
    SignedInUser nora;
    service::World& world = nora.service.world;
    const QString atlas = nora.service.agent("Atlas", "nora").id;
    VynIdentity vyn;
};

} // namespace

TEST_F(CloudMoveTest, CreatesACloudComputerIfThereIsNone) {
    EXPECT_EQ(move(), "");
    EXPECT_EQ(requests("POST", sandboxesRoute), 1u);
    EXPECT_FALSE(world.accounts.find(atlas)->computer);
    EXPECT_EQ(move(), unavailable) << "the agent already runs in the cloud";
}

TEST_F(CloudMoveTest, ReusesAnExistingCloudComputer) {
    sandbox("error");
    const auto paused = sandbox("paused");
    EXPECT_EQ(move(), "");
    EXPECT_EQ(profile().sandboxId, paused);
    EXPECT_EQ(requests("POST", sandboxesRoute), 0u);
    EXPECT_EQ(requests("POST", sandboxesRoute + "/{sandbox}/resume"), 1u);
}

TEST_F(CloudMoveTest, PrefersTheAssignedCloudComputer) {
    const auto one = sandbox("running"), own = sandbox("running");
    EXPECT_EQ(move(), unexpected);
    world.places.add({.id = atlas, .sandbox = own});
    EXPECT_EQ(move(), "");
    EXPECT_EQ(profile().sandboxId, own);
}

TEST_F(CloudMoveTest, StopsLoadingAListThatRepeatsItself) {
    const QJsonObject one{{"id", sandbox("running")}, {"conversation_id", vyn.chat}, {"status", "running"}};
    auto repeated = answer({{"items", QJsonArray{one}}, {"has_more", true}});
    repeated.times = Fault::always;
    fault("GET", sandboxesRoute, repeated);
    EXPECT_EQ(move(), unexpected);
    EXPECT_EQ(requests("GET", sandboxesRoute), 2u);
}

TEST_F(CloudMoveTest, SwitchesToTheVynEngine) {
    const auto own = sandbox("running");
    world.sandboxes.edit(own).engine = "codex";
    EXPECT_EQ(move(), unavailable) << "without the realtime channel";
    EXPECT_TRUE(std::holds_alternative<VynPlacement::Preparing>(placement()->place));

    auto& events = nora.session().get<ChatEvents>();
    TaskScope scope;
    scope.start(events.listen());
    EVENTUALLY(events.isOpen());
    EXPECT_EQ(move(), "") << "the move continues where it has stopped";
    EXPECT_EQ(world.sandboxes.find(own)->engine, "vyn");
}

TEST_F(CloudMoveTest, SucceedsEvenIfTheResponseIsLost) {
    fault("POST", selectionRoute, {.kind = Fault::handledThenCut, .times = 1});
    EXPECT_EQ(move(), "");
}

TEST_F(CloudMoveTest, ContinuesAFailedMove) {
    const auto own = sandbox("running");
    const std::tuple<QByteArray, QByteArray, Fault, QString> cases[] = {
        {"GET", sandboxesRoute + "/{sandbox}/status", answer({{"sandbox_id", own}, {"db_status", "running"}}),
         unexpected},
        {"GET", sandboxesRoute + "/{sandbox}/status",
         answer({{"sandbox_id", own}, {"conversation_id", vyn.chat}, {"db_status", "stopped"}}), unavailable},
        {"POST", bootstrapRoute,
         answer({{"sandbox_id", own},
                 {"conversation_id", vyn.chat},
                 {"success", true},
                 {"cli_connected", false}}),
         unavailable},
        {"POST", selectionRoute, {.kind = Fault::refused, .times = 1}, "Broken for a test."}};
    for (const auto& [method, route, fault, problem] : cases) {
        nora.service.server.fault(method, route, fault);
        EXPECT_EQ(move(), problem) << route.toStdString();
    }
    EXPECT_EQ(move(), "");
}

TEST_F(CloudMoveTest, GivesUpIfTheComputerNeverStarts) {
    const auto own = sandbox("starting");
    const auto state = sandboxesRoute + "/{sandbox}/status";
    EXPECT_EQ(move(), TransportFailure(TransportFailure::Reason::timedOut).description());
    EXPECT_EQ(requests("GET", state), 31u) << "the last one checks whether the move has succeeded anyway";
    EXPECT_TRUE(std::holds_alternative<VynPlacement::Local>(placement()->place));
}

TEST_F(CloudMoveTest, RefusesToMoveFromAnOutdatedPlace) {
    const auto before = profile();
    const auto source = *VynPlacement::of(before);
    world.accounts.edit(atlas).computer->machine = "attic";
    EXPECT_EQ(move(before, source), unavailable);
    EXPECT_EQ(world.sandboxes.size(), 0u);
    EXPECT_EQ(move(profile(), source), unavailable);
    auto foreign = before;
    foreign.creatorUserId = nora.service.id("paul");
    EXPECT_EQ(move(foreign, source), unavailable);
}

TEST(CloudWorkersTest, ReturnsTheEngineOnlyOfTheMatchingClient) {
    const QUuid sandbox("5f0c1d7e-6f0b-4e63-9d0b-0a3d6b1f2c4d");
    const VynIdentity vyn{.id = "atlas", .chat = "chat"};
    const CloudWorkers::Worker meant{
        .clientId = "1",
        .status = "busy",
        .isSandbox = true,
        .metadata = {.assistantId = "atlas",
                     .primaryConversationId = "chat",
                     .sandboxId = sandbox.toString(QUuid::WithoutBraces).toUpper(),
                     .agentType = "codex"}};
    const auto engine = [&](const std::vector<CloudWorkers::Worker>& workers, const QString& client = "1") {
        return CloudWorkers{.userId = "nora", .managedCliClients = workers}.runtime(client, sandbox, vyn,
                                                                                    "nora");
    };
    EXPECT_EQ(engine({meant}), "codex");
    EXPECT_EQ(engine({meant, meant}), std::nullopt);
    EXPECT_EQ(engine({meant}, "2"), std::nullopt);
    const auto changed = [&](auto change) {
        auto worker = meant;
        change(worker);
        return worker;
    };
    const std::pair<const char*, CloudWorkers::Worker> others[]{
        {"no client", changed([](auto& worker) { worker.clientId = ""; })},
        {"offline", changed([](auto& worker) { worker.status = "offline"; })},
        {"on a person's computer", changed([](auto& worker) { worker.isSandbox = false; })},
        {"elsewhere", changed([](auto& worker) { worker.metadata.sandboxId = "1"; })},
        {"another agent", changed([](auto& worker) { worker.metadata.assistantId = "ledger"; })},
        {"another chat", changed([](auto& worker) { worker.metadata.primaryConversationId.reset(); })}};
    for (const auto& [reason, worker] : others)
        EXPECT_EQ(engine({worker}, worker.clientId), std::nullopt) << reason;
}
