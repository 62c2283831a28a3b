#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

struct CloudComputersTest : testing::Test {
    CloudComputersTest() {
        service.runtimes.setupTime = 1ms;
        service.world.accounts.edit(service.agent("Atlas", "nora").id).computer =
            service::Computer{.client = "program", .machine = "desk", .workspace = "atlas"};
    }
    QJsonValue atlas() { return nora.get("/me/assistants").list().first(); }
    QString chat() { return atlas()["conversation_id"].toString(); }

    Service service;
    ApiClient nora{service, "nora"};
};

} // namespace

TEST_F(CloudComputersTest, ReplaceTheComputerOfTheAgentsOwner) {
    const auto made =
        nora.post("/sandboxes", {{"conversation_id", chat()}, {"template", "vyn-computer"}})["id"].toString();
    const auto status = [&] { return nora.get("/sandboxes/" + made + "/status"); };
    EXPECT_TRUE(waitUntil([&] { return status()["db_status"] == "running"; }));
    EXPECT_EQ(nora.get("/sandboxes?conversation_id=" + chat())["items"][0]["id"], made);
    EXPECT_EQ(ApiClient(service, "paul").get("/sandboxes/" + made + "/status").status, 404);

    const auto started = nora.post("/sandboxes/" + made + "/runtime/bootstrap",
                                   {{"conversation_id", chat()}, {"wait_for_cli", true}});
    EXPECT_EQ(started["cli_client_id"], status()["cli_client_id"]);
    const QJsonValue left = atlas()["settings"];
    EXPECT_TRUE(left["runtime_target"].isUndefined());
    EXPECT_EQ(left["left_runtime_target"]["machine_id"], "desk");

    ChannelClient channel(service, nora);
    channel.send("agent.runtime.set", {{"agent_type", "codex"}},
                 {{"target", QJsonObject{{"client_id", started["cli_client_id"]}}}});
    EXPECT_EQ(channel.receive("agent.runtime.set")["payload"]["agent_type"], "codex");
    const auto worker = nora.get("/clients/diagnostics")["managed_cli_clients"][0];
    EXPECT_EQ(worker["metadata"]["agent_type"], "codex");
    EXPECT_EQ(worker["metadata"]["sandbox_id"], made);

    const auto select = [&](const QJsonValue& expected) {
        return nora.post("/me/assistants/" + atlas()["id"].toString() + "/cloud-computer",
                         {{"sandbox_id", made},
                          {"conversation_id", chat()},
                          {"expected_local", expected},
                          {"expected_bound_at", QJsonValue::Null}});
    };
    const QJsonObject gone{{"machine_id", "desk"}, {"agent_name", "atlas"}, {"conversation_id", chat()}};
    EXPECT_EQ(select(gone).status, 409);
    EXPECT_EQ(select(QJsonValue::Null).status, 200);
    EXPECT_EQ(atlas()["settings"]["runtime_target"]["sandbox_id"], made);
}
