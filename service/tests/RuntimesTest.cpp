#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

QJsonObject creation(bool inCloud) {
    QJsonObject wish{{"display_name", "Quill"},
                     {"create_agent_user", true},
                     {"create_sandbox", inCloud},
                     {"request_id", service::newId().toUpper()}};
    if (!inCloud)
        wish["settings"] =
            QJsonObject{{"runtime", "cli"}, {"runtime_target", QJsonObject{{"kind", "local"}}}};
    return wish;
}

struct RuntimesTest : testing::Test {
    RuntimesTest() {
        service.agents.answer = [](const auto&, const auto&) { return "Yes"; };
        service.agents.hesitation = service.agents.thinkingTime = service.runtimes.setupTime = 1ms;
    }
    QJsonValue quill() { return nora.get("/me/assistants").list().first(); }
    QString lastWords(const QString& chat) {
        const auto& said = service.chats.history(chat);
        return said.empty() ? QString() : service::textOf(*said.back());
    }

    Service service;
    ApiClient nora{service, "nora"};
};

} // namespace

TEST_F(RuntimesTest, SetUpAnAgentInTheCloud) {
    const auto made = nora.post("/me/assistants", creation(true));
    EXPECT_EQ(made["setup_state"]["state"], "setting_up");
    const auto chat = made["conversation_id"].toString();
    EXPECT_TRUE(waitUntil([&] { return lastWords(chat).startsWith("Hi, I’m Quill"); }));
    const QJsonValue settings = quill()["settings"];
    EXPECT_EQ(quill()["setup_state"]["state"], "cli_connected");
    EXPECT_EQ(settings["runtime_target"]["kind"], "sandbox");
    EXPECT_EQ(settings["runtime_target"]["sandbox_id"], quill()["sandbox_id"]);

    auto place = service.world.placeOf(quill()["account_user_id"].toString());
    place.setup = "failed";
    service.world.places.add(place);
    const auto again = nora.post("/me/assistants/" + quill()["id"].toString() + "/setup");
    EXPECT_EQ(again["setup_state"]["state"], "setting_up");
    EXPECT_EQ(again["sandbox_id"], settings["runtime_target"]["sandbox_id"]);
}

TEST_F(RuntimesTest, AnswerMessagesThatArriveDuringTheSetup) {
    service.runtimes.setupTime = 100ms;
    const auto chat = nora.post("/me/assistants", creation(true))["conversation_id"].toString();
    const auto question = service.say(chat, "nora", "Hello?");
    EXPECT_TRUE(service.agents.deliverToAgents(*service.world.chats.find(chat),
                                               *service.world.messages.find(question)));
    EXPECT_EQ(service.chats.history(chat).size(), 1u);
    EXPECT_TRUE(waitUntil([&] { return lastWords(chat) == u"Yes"; }));
}

TEST_F(RuntimesTest, PairAnAgentWithItsOwnersComputer) {
    nora.post("/me/assistants", creation(false));
    const auto path = "/me/assistants/" + quill()["id"].toString() + "/runtime-pairings";
    const auto code = [&] { return nora.post(path, {{"agent_name", "quill"}})["pairing_code"]; };
    const auto redeem = [&](const QJsonValue& code) {
        return nora.post("/assistant-runtime-pairings/redeem",
                         {{"pairing_code", code}, {"machine_id", "desk"}, {"hostname", "studio"}});
    };
    const auto cancelled = code();
    nora.post("/me/assistant-runtime-pairings/cancel", {{"pairing_code", cancelled}});
    EXPECT_EQ(redeem(cancelled).status, 404);
    const auto late = code();
    service.world.advance(6min);
    EXPECT_EQ(redeem(late).status, 404);
    const auto good = code();
    EXPECT_EQ(nora.get("/assistant-runtime-pairings/" + good.toString())["assistant_id"], quill()["id"]);
    EXPECT_EQ(redeem(good)["assistant_id"], quill()["id"]);
    EXPECT_EQ(quill()["settings"]["runtime_target"]["machine_id"], "desk");
    EXPECT_EQ(nora.post(path, {{"agent_name", "quill"}}).status, 409);

    // The agent's program connects, answers a message and disconnects.
    ChannelClient owner(service, nora);
    const auto computers = [&] {
        owner.send("agent.list", {});
        return owner.receive("agent.list")["payload"]["agents"].toArray().size();
    };
    EXPECT_EQ(computers(), 0);
    const auto chat = quill()["conversation_id"].toString();
    {
        ChannelClient program(service, {}, "/runtime");
        program.send("agent.connect",
                     {{"token", nora.token}, {"assistant_id", quill()["id"]}, {"machine_id", "desk"}});
        EXPECT_FALSE(program.receive("agent.connected").isUndefined());
        EXPECT_EQ(computers(), 1);
        service.say(chat, "nora", "Hello?");
        const auto question = program.receive("agent.message")["payload"];
        EXPECT_EQ(question["text"], "Hello?");
        EXPECT_EQ(question["engine"], "vyn");
        program.send("agent.answer", {{"message_id", question["message_id"]}, {"text", "From the studio"}});
        EXPECT_TRUE(waitUntil([&] { return lastWords(chat) == u"From the studio"; }));
    }
    EXPECT_TRUE(waitUntil([&] { return computers() == 0; }));
    const auto unheard = service.say(chat, "nora", "Still there?");
    EXPECT_FALSE(service.agents.deliverToAgents(*service.world.chats.find(chat),
                                                *service.world.messages.find(unheard)));
}

TEST_F(RuntimesTest, AnswerMessagesThatArriveWhileTheComputerIsOff) {
    const auto cloud = service.agent("Atlas", "nora").id, here = service.agent("Quill", "nora").id;
    const auto& quill = *service.world.accounts.find(here);
    const auto code = service.runtimes.allow({.agent = here, .expires = service.world.stamp(1min)});
    service.runtimes.redeem(code, service.person("nora"), {.client = "client", .machine = "desk"});
    const auto own = service.direct("nora", "quill"),
               group = service.group("Work", {"nora", "atlas", "quill"});
    const auto ask = [&](const QString& chat, const QString& text) {
        return service.chats
            .post(*service.world.chats.find(chat), {.author = service.id("nora"),
                                                    .content = service::textContent(text),
                                                    .mentions = {cloud, here}})
            .id;
    };
    const auto answers = [&](const QString& question) {
        std::set<QString> authors;
        for (const auto& [id, message] : service.world.messages)
            if (message.metadata["wake_source_message_id"] == question)
                EXPECT_TRUE(authors.insert(message.author).second) << "answered twice";
        return authors;
    };
    const auto first = ask(group, "first"), second = ask(group, "second"), alone = ask(own, "alone");
    EXPECT_TRUE(waitUntil([&] { return answers(first).contains(cloud) && answers(second).contains(cloud); }));
    EXPECT_FALSE(answers(first).contains(here));

    const auto connect = [&] {
        auto program = std::make_unique<ChannelClient>(service, QString(), "/runtime");
        program->send("agent.connect",
                      {{"token", nora.token}, {"assistant_id", *quill.assistant}, {"machine_id", "desk"}});
        return program;
    };
    const auto hear = [](ChannelClient& program) { return program.receive("agent.message")["payload"]; };
    auto program = connect();
    for (const auto* text : {"first", "second", "alone"}) {
        const auto question = hear(*program);
        EXPECT_EQ(question["text"], text);
        program->send("agent.answer", {{"message_id", question["message_id"]}, {"text", "Here"}});
    }
    EXPECT_TRUE(waitUntil([&] { return answers(alone).contains(here); }));
    EXPECT_TRUE(answers(first).contains(here) && answers(second).contains(here));

    // The agent's computer disconnects before the answer.
    const auto cutShort = ask(group, "cut short");
    hear(*program);
    program.reset();
    EXPECT_TRUE(waitUntil([&] { return !service.world.isReachable(here); }));
    program = connect();
    EXPECT_EQ(hear(*program)["message_id"], cutShort);

    // The agent moves to the cloud, and answers there.
    const auto last = ask(own, "last");
    hear(*program);
    const auto sandbox = service.world.sandboxes.add({.id = "cloud", .agent = here}).id;
    service.runtimes.bringToCloud(quill, sandbox);
    service.runtimes.bindToCloud(quill, sandbox);
    EXPECT_TRUE(waitUntil([&] { return answers(last).contains(here) && answers(cutShort).contains(here); }));
}

TEST(Runtimes, HandleInterruptionsByARestart) {
    const QTemporaryDir folder;
    QString made, paired;
    {
        Service service(folder.path(), 0);
        made = service.agent("Quill", "nora").id;
        service.runtimes.setUpInCloud(*service.world.accounts.find(made));
        paired = service.agent("Atlas", "nora").id;
        const auto code = service.runtimes.allow(
            {.agent = paired, .workspace = "atlas", .expires = service.world.stamp(1min)});
        service.runtimes.redeem(code, service.person("nora"), {.client = "client", .machine = "desk"});
        service.world.places.add({.id = paired, .bound = service.world.stamp()});
        EXPECT_TRUE(service.world.isReachable(paired));
    }
    const Service service(folder.path(), 0);
    EXPECT_EQ(service.world.placeOf(made).setup, "failed");
    EXPECT_FALSE(service.world.isReachable(paired)) << "until its own program has connected";
}
