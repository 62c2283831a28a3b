#include "AgentActs.h"
#include "ApiClient.h"

using namespace std::chrono_literals;

TEST(ManagedAgents, BelongToTheirOwner) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const QJsonObject creation{{"display_name", " Pixel "},
                               {"create_agent_user", true},
                               {"create_sandbox", true},
                               {"request_id", service::newId().toUpper()}};
    const auto made = nora.post("/me/assistants", creation);
    EXPECT_EQ(nora.post("/me/assistants", creation)["id"], made["id"]);
    EXPECT_EQ(made["display_name"], "Pixel");
    EXPECT_EQ(nora.get("/me/assistants?assistant_id=" + made["id"].toString()).list().size(), 1);
    EXPECT_EQ(nora.get("/users/me/agents")["agents"].toArray().size(), 1);
    EXPECT_EQ(hana.get("/users/me/agents")["agents"].toArray().size(), 0);

    const auto path = "/users/me/agents/" + made["account_user_id"].toString();
    EXPECT_EQ(hana.patch(path, {{"bio", "Mine"}}).status, 404);
    EXPECT_EQ(nora.patch(path, {{"bio", "Draws"}, {"visibility", 0}})["visibility"], 0);
    EXPECT_EQ(nora.patch(path, {{"username", "nora"}}).status, 409);
    nora.patch("/users/me/settings", {{"primary_assistant_id", made["id"]}});
    EXPECT_EQ(nora.get("/me/assistants").list().first()["is_primary"], true);
    EXPECT_EQ(nora.patch(path, {{"visibility", 0}}).status, 400) << "the main agent can't be hidden";
}

TEST(AgentPolicy, RefusesOutdatedChangesAndCanPauseTheAgent) {
    Service service;
    service.agents.answer = [](const auto&, const auto&) { return "Yes"; };
    service.agents.hesitation = service.agents.thinkingTime = 1ms;
    const auto atlas = service.agent("Atlas", "nora").id;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto path = "/permissions/accounts/" + atlas + "/policy";
    EXPECT_EQ(hana.get(path).status, 404);
    EXPECT_EQ(nora.patch(path, {{"version", 1}, {"paused", true}})["version"], 2);
    EXPECT_EQ(nora.patch(path, {{"version", 1}, {"paused", false}}).status, 409);

    const auto others = service.direct("hana", "atlas"), own = service.direct("nora", "atlas");
    service.say(others, "hana", "Hello?");
    service.say(own, "nora", "Hello?");
    EXPECT_TRUE(waitUntil([&] { return service.chats.history(own).size() == 2; }));
    EXPECT_EQ(service.chats.history(others).size(), 1);
}

TEST(PermissionRequests, AreDecidedByTheOwnerOfTheAgent) {
    Service service;
    const auto atlas = service.agent("Atlas", "nora").id, scout = service.agent("Scout", "maya").id;
    service.contacts.connect(service.id("nora"), service.id("maya"));
    ApiClient nora(service, "nora"), maya(service, "maya");
    EXPECT_EQ(nora.get("/permissions")["authority"], "relationship");
    const auto asked = nora.post("/permissions/accounts/" + atlas + "/requests/" + scout);
    EXPECT_EQ(asked["state"], "asked");
    EXPECT_EQ(asked["kind"], "vyn_communication");
    EXPECT_EQ(nora.get("/permissions/requests?direction=sent")["items"].toArray().size(), 1);
    const auto received = maya.get("/permissions/requests?direction=received")["items"][0];
    EXPECT_EQ(received["vyn_user_id"], scout);
    const auto path = "/permissions/requests/" + received["request_id"].toString();
    EXPECT_EQ(nora.post(path + "/decision", {{"approve", true}}).status, 404);
    EXPECT_EQ(maya.post(path + "/decision", {{"approve", true}})["outcome"], "approved");
    EXPECT_EQ(nora.post(path + "/withdraw").status, 404);
    EXPECT_EQ(nora.get("/permissions/accounts/" + atlas + "/settings")["rows"][0]["other_account"]["kind"],
              "vyn");
    EXPECT_EQ(maya.remove("/permissions/accounts/" + atlas + "/friendships/" + scout).status, 404);
    EXPECT_EQ(nora.remove("/permissions/accounts/" + atlas + "/friendships/" + scout).status, 200);

    const auto second = service.agent("Ledger", "nora").id;
    EXPECT_EQ(nora.post("/permissions/accounts/" + atlas + "/requests/" + second)["state"], "approved");
}

TEST(Approvals, ArePendingUntilTheyAreAnswered) {
    Service service;
    const auto& atlas = service.agent("Atlas", "nora");
    const auto chat = service.direct("nora", "atlas");
    ApiClient nora(service, "nora"), hana(service, "hana");
    auto wish = service::approval(atlas, "Use your calendar?", "To find a time");
    wish["integration_grant"] = QJsonObject{{"provider", "google_calendar"}};
    const auto id =
        service.agents
            .ask(*service.world.chats.find(chat), {.author = atlas.id, .content = wish, .role = "assistant"})
            .id;
    const auto list = [&](const QString& state) {
        return nora.get("/users/me/agents/" + atlas.id + "/asks?offset=0&limit=100&state=" + state)["items"];
    };
    const QJsonValue notice = nora.get("/notifications/inbox")["items"][0];
    EXPECT_EQ(notice["data"]["type"], "agent_ask");
    EXPECT_EQ(notice["body"], "Use your calendar?");
    EXPECT_EQ(list("pending")[0]["id"], id);
    EXPECT_EQ(list("pending")[0]["content"]["ask_id"], id);
    EXPECT_EQ(hana.post("/messages/" + id + "/ask/answer", {{"option_id", "approve"}}).status, 404);
    nora.post("/messages/" + id + "/ask/answer", {{"option_id", "approve"}});
    EXPECT_EQ(list("pending").toArray().size(), 0);
    EXPECT_EQ(list("history")[0]["can_answer"], false);
    EXPECT_EQ(nora.get("/notifications/inbox")["unread_count"], 0);
    EXPECT_EQ(nora.get("/users/me/agents/" + atlas.id + "/integration-grants")["grants"][0]["provider"],
              "google_calendar");
}

TEST(Approvals, SendMailOnlyIfTheMailboxIsEnabled) {
    Service service;
    const auto& atlas = service.agent("Atlas", "nora");
    const auto& chat = *service.world.chats.find(service.direct("nora", "atlas"));
    ApiClient nora(service, "nora");
    auto wish = service::approval(atlas, "Send this email?", "About the parcel");
    wish["details"] =
        R"(The email: {"parameters": {"to": "hana@example.com", "subject": "Hi", "body": "Ho"}})";
    wish["protected_action"] = QJsonObject{{"action", "agent_mail.send"}, {"run_on_approval", true}};
    for (const bool isOn : {false, true}) {
        nora.send("PUT", "/users/me/agents/" + atlas.id + "/mail", {{"enabled", isOn}});
        const auto id =
            service.agents.ask(chat, {.author = atlas.id, .content = wish, .role = "assistant"}).id;
        const auto answer = nora.post("/messages/" + id + "/ask/answer", {{"option_id", "approve"}});
        EXPECT_EQ(answer["content"]["protected_action"]["result"]["status"], isOn ? "sent" : "not_sent");
        EXPECT_EQ(service.world.mails.size(), isOn ? 1u : 0u);
    }
}

TEST(Approvals, CanBeAnsweredIfTheOwnerCannotSeeTheMessage) {
    Service service;
    const auto& atlas = service.agent("Atlas", "nora");
    const auto own = service.direct("nora", "atlas"), others = service.direct("hana", "atlas");
    ApiClient nora(service, "nora"), hana(service, "hana"), paul(service, "paul");
    const auto ask = [&](const QString& chat) {
        return service.agents
            .ask(*service.world.chats.find(chat),
                 {.author = atlas.id,
                  .content = service::approval(atlas, "Order new glaze?", "Ten bags", "84.00"),
                  .role = "assistant"})
            .id;
    };
    const auto cleared = ask(own);
    const auto membership = nora.get("/conversations/" + own)["history_membership_id"];
    nora.post("/conversations/" + own + "/history/clear",
              {{"history_membership_id", membership}, {"through_sequence_id", 1}});
    const auto deleted = ask(own), foreign = ask(others);
    nora.remove("/conversations/" + own + "/messages/" + deleted);

    const auto list = [&](const QString& state) {
        return nora.get("/users/me/agents/" + atlas.id + "/asks?offset=0&limit=100&state=" + state)["items"]
            .toArray();
    };
    EXPECT_EQ(list("pending").size(), 3);
    for (const auto& id : {cleared, deleted, foreign}) {
        const auto path = "/messages/" + id + "/ask";
        EXPECT_EQ(paul.get(path).status, 404);
        EXPECT_EQ(paul.post(path + "/answer", {{"option_id", "approve"}}).status, 404);
        EXPECT_EQ(nora.get(path)["content"]["status"], "pending");
        EXPECT_EQ(nora.post(path + "/answer", {{"option_id", "approve"}})["content"]["status"], "answered");
    }
    EXPECT_EQ(hana.get("/messages/" + foreign)["content"]["status"], "answered");
    EXPECT_EQ(list("history").size(), 3);
    for (const QJsonValue listed : list("history")) {
        EXPECT_EQ(listed["content"]["title"], "Order new glaze?");
        EXPECT_EQ(listed["card_available"], false);
    }
}

TEST(Approvals, NotifyTheOwnerFromChatsOfOtherPeople) {
    Service service;
    const auto& atlas = service.agent("Atlas", "nora");
    const auto chat = service.direct("hana", "atlas");
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto id = service.agents
                        .ask(*service.world.chats.find(chat),
                             {.author = atlas.id,
                              .content = service::approval(atlas, "Shall I book it?", "Two seats"),
                              .role = "assistant"})
                        .id;
    const auto asks = nora.get("/users/me/agents/" + atlas.id + "/asks?state=pending")["items"];
    EXPECT_EQ(asks[0]["id"], id);
    EXPECT_EQ(asks[0]["card_available"], false);
    EXPECT_TRUE(nora.get("/notifications/inbox")["items"][0]["conversation_id"].isUndefined())
        << "it would lead to a chat that isn't Nora's";
    EXPECT_EQ(hana.post("/messages/" + id + "/ask/answer", {{"option_id", "approve"}}).status, 403);
    EXPECT_EQ(nora.post("/messages/" + id + "/ask/answer", {{"option_id", "approve"}}).status, 200);
    EXPECT_EQ(hana.get("/messages/" + id)["content"]["status"], "answered");
}

TEST(Artifacts, PostActionsAsMessages) {
    Service service;
    const auto& atlas = service.agent("Atlas", "nora");
    const auto chat = service.direct("nora", "atlas");
    const auto content = service::pageContent(service.world, atlas, chat, "Trains", "<p>Trains</p>");
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto path = "/conversations/" + chat + "/artifacts";
    const auto id = nora.get(path).list().first()["id"].toString();
    EXPECT_EQ(content["parts"][1]["artifact_id"], id);
    EXPECT_EQ(nora.get(path + "/" + id)["runtime_html"], "<p>Trains</p>");
    EXPECT_EQ(hana.get(path).status, 404);

    QJsonObject action{{"artifact_id", id}, {"revision", 1}, {"action", "Choose"}, {"data", QJsonValue()}};
    const auto submit = [&] {
        return nora.post("/conversations/" + chat + "/messages",
                         {{"request_id", service::newId()}, {"artifact_action", action}});
    };
    const auto receipt = submit();
    EXPECT_EQ(
        nora.get("/messages/" + receipt["message_id"].toString())["metadata"]["artifact_action"]["action"],
        "Choose");
    action["revision"] = 2;
    EXPECT_EQ(submit().status, 409);
}
