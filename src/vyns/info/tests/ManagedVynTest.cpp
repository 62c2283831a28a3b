#include "ManagedVyn.h"

#include "NetworkError.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

class ManagedVynTest : public testing::Test {
protected:
    QJsonObject assistant(const QString& name, const QJsonObject& more = {}) {
        const auto& agent = nora.service.agent(name, "nora");
        QJsonObject assistant{{"id", *agent.assistant},
                              {"user_id", nora.service.id("nora")},
                              {"creator_user_id", *agent.owner},
                              {"account_user_id", agent.id},
                              {"settings", QJsonObject()}};
        for (const auto& key : more.keys())
            assistant[key] = more[key];
        return assistant;
    }
    /// Returns the names of the loaded agents if the service lists these assistants.
    std::vector<QString> load(const QJsonArray& assistants) {
        const QByteArray route = "/api/v1/me/assistants";
        nora.service.server.fault("GET", route,
                                  {.kind = Fault::refused, .status = 200, .body = compactJson(assistants)});
        return names();
    }
    std::vector<QString> names() {
        std::vector<QString> names;
        for (const auto& vyn : await(ManagedVyn::load(nora.session())))
            names.push_back(vyn.profile.displayName);
        return names;
    }

    SignedInUser nora;
};

} // namespace

TEST_F(ManagedVynTest, SortsTheMainAgentFirstAndTheOthersByName) {
    for (const auto* name : {"Agent 10", "agent 2", "Zed"})
        nora.service.agent(name, "nora");
    nora.service.agent("Scout", "paul");
    nora.service.world.settings.add(
        {.id = nora.service.id("nora"), .primaryAssistantId = nora.service.agent("Zed", "nora").assistant});
    EXPECT_THAT(names(), ElementsAre("Zed", "agent 2", "Agent 10"));
    const auto zed = await(ManagedVyn::load(nora.session())).front();
    const auto profile = await(VynIdentity::profile(zed.identity().value(), nora.session()));
    EXPECT_EQ(profile.accountUserId, zed.profile.id);
    EXPECT_THROW(await(VynIdentity::profile({.id = zed.id}, nora.session())), NetworkError);
}

TEST_F(ManagedVynTest, ListsOnlyValidAgentsOfTheUser) {
    const auto bo = assistant("Bo");
    const auto other = [](QJsonObject assistant, const char* key, const QJsonValue& value) {
        assistant[key] = value;
        return assistant;
    };
    EXPECT_THAT(
        load({assistant("Ada"), other(bo, "id", "bo"), other(bo, "id", bo["id"].toString() + "/1"),
              other(bo, "user_id", "paul"), other(bo, "project_id", "1"),
              other(bo, "agent_user", QJsonObject()), other(bo, "account_user_id", nora.service.id("hana"))}),
        ElementsAre("Ada"));
    EXPECT_THROW(load({bo, bo}), NetworkError) << "the same agent twice";
    const auto ada = other(assistant("Ada"), "is_primary", true);
    EXPECT_THROW(load({ada, other(bo, "is_primary", true)}), NetworkError) << "two main agents";
}

TEST(VynProfileTest, KnowsItsOwnerAndItsComputer) {
    const VynIdentity vyn{.id = "1", .chat = "chat", .agent = "agent"};
    const VynProfile profile{
        .id = "1", .creatorUserId = "nora", .accountUserId = "agent", .conversationId = "chat"};
    EXPECT_TRUE(profile.matches(vyn, "nora"));
    EXPECT_FALSE(profile.matches(vyn, "paul"));
    auto own = profile;
    own.creatorUserId = "agent";
    EXPECT_FALSE(own.matches(vyn, "agent")) << "an account is never its own agent";

    EXPECT_TRUE(profile.available());
    auto placed = profile;
    placed.settings.runtimeTarget = {.kind = "local", .agentName = "atlas", .conversationId = "chat"};
    EXPECT_TRUE(placed.available());
    placed.settings.runtimeTarget->machineId = "desk";
    EXPECT_FALSE(placed.available());
    EXPECT_EQ(placed.localMachine("atlas"), "desk");
    EXPECT_EQ(placed.localMachine("ledger"), std::nullopt);
    placed.conversationId.reset();
    EXPECT_EQ(placed.localMachine("atlas"), std::nullopt);
}
