#include "VynCLI.h"

#include "Awaiting.h"
#include "Files.h"
#include "NetworkError.h"
#include "TestService.h"
#include "TestTool.h"
#include "VynConnection.h"
#include "VynProfile.h"

#include <QFileInfo>
#include <gmock/gmock.h>

using Kind = VynCLI::Failure::Kind;
using testing::ElementsAre;
using testing::Not;

namespace {

const QString agent = "1b4e28ba-2fa1-11d2-883f-0016d3cca427";
const QString workspace = "vyn-1b4e28ba2fa1";

class VynCLITest : public testing::Test {
protected:
    template <class T>
    static std::optional<Kind> failure(Task<T> work) {
        try {
            await(std::move(work));
            return std::nullopt;
        } catch (const VynCLI::Failure& failure) {
            return failure.kind;
        }
    }
    QString accountFile() const { return cli.home + "/mac-accounts/" + Files::hashedName("nora"); }

    const TestService service;
    TestTool tool;
    const VynCLI& cli = tool.cli;
    const VynConnection here{.name = workspace, .machine = tool.machine, .chat = "chat", .setup = agent};
    const VynIdentity vyn{.id = agent, .chat = "chat", .agent = "user"};
};

} // namespace

// Commands

TEST_F(VynCLITest, RunsInItsFolderWithoutTheVariablesOfThisProgram) {
    qputenv("VYN_AGENT_DEFAULT", "other");
    qputenv("VYNX", "stays");
    tool.runScript("where", "pwd");
    EXPECT_EQ(await(VynCLI::run(cli, {.arguments = {"where", "a b"}, .timeout = 20s})),
              cli.home.toUtf8() + '\n');
    EXPECT_THAT(tool.calls(), ElementsAre("where a b"));
    const auto path = "PATH=" + cli.home + "/bin:/opt/homebrew/bin:/usr/local/bin:/usr/bin:/bin:/usr/sbin";
    EXPECT_THAT(tool.environment(),
                testing::IsSupersetOf({path, "HOME=" + QFileInfo(cli.home).path(), QString("VYNX=stays")}));
    EXPECT_THAT(tool.environment().filter("VYN_"), ElementsAre());

    const QString authorities = "NODE_EXTRA_CA_CERTS=";
    EXPECT_THAT(tool.environment(), testing::Contains(authorities + "/etc/ssl/certs/ca-certificates.crt"));

    qputenv("NODE_EXTRA_CA_CERTS", "/mine.crt");
    await(VynCLI::run(cli, {.arguments = {"where"}, .timeout = 20s, .loginDefault = "mine"}));
    EXPECT_THAT(tool.environment(), testing::Contains(authorities + "/mine.crt"));
    qunsetenv("NODE_EXTRA_CA_CERTS");
    EXPECT_THAT(tool.environment(), testing::Contains("VYN_AGENT_DEFAULT=mine"));
    qunsetenv("VYN_AGENT_DEFAULT");
}

TEST_F(VynCLITest, DistinguishesAMissingToolFromAFailure) {
    EXPECT_EQ(failure(VynCLI::run(cli, {.arguments = {"unknown"}, .timeout = 20s})), Kind::setup);
    Files::remove(cli.home + "/bin/vyn");
    EXPECT_FALSE(cli.installed());
    EXPECT_EQ(failure(VynCLI::run(cli, {.arguments = {"unknown"}, .timeout = 20s})), Kind::missing);
    EXPECT_EQ(failure(VynCLI::profile(cli, "nora")), Kind::missing);
    // The Node.js that was installed with the tool comes first.
    const auto path =
        await(VynCLI::run(cli, {.arguments = {"-c", "echo $PATH"}, .timeout = 20s, .tool = "/bin/sh"}));
    EXPECT_TRUE(path.startsWith((cli.localTools() + "/bin:" + cli.home + "/bin:").toUtf8()));
}

// Profiles

TEST_F(VynCLITest, AcceptsOnlyASignInToTheSameAccountAndService) {
    tool.signIn("nora");
    EXPECT_EQ(await(VynCLI::profile(cli, "nora")), "own");
    EXPECT_EQ(failure(VynCLI::profile(cli, "paul")), Kind::signIn);

    const auto login = [](const QString& name, const QString& endpoint, bool authenticated) {
        return QJsonObject{{"account", QJsonObject{{"name", name}}},
                           {"user", QJsonObject{{"id", "nora"}}},
                           {"endpoint", endpoint},
                           {"backendAuth", QJsonObject{{"authenticated", authenticated}}}};
    };
    const auto origin = "https://" + Hosts::current().api;
    for (const auto& answer :
         {login("own", "https://other.example", true), login("own", origin, false), login("", origin, true),
          login("-own", origin, true), QJsonObject{{"user", "nora"}}}) {
        tool.answer("auth", answer);
        EXPECT_EQ(failure(VynCLI::profile(cli, "nora")), Kind::signIn);
    }
}

TEST_F(VynCLITest, RemembersTheProfileOfASignIn) {
    tool.signIn("nora");
    tool.runScript("login", "");
    tool.runScript("logout", "");
    await(VynCLI::login(cli, "nora"));
    const auto name = QString::fromUtf8(Files::read(accountFile()).value());
    EXPECT_THAT(name.toStdString(), testing::MatchesRegex("human:mac[0-9a-f]{32}"));
    EXPECT_EQ(tool.calls().first(),
              "--profile " + name + " login --endpoint https://" + Hosts::current().api);
    EXPECT_EQ(await(VynCLI::profile(cli, "nora")), name);
    EXPECT_THAT(tool.calls(), Not(testing::Contains(
                                  testing::Property(&QString::toStdString, testing::HasSubstr("logout")))));

    // The agent tool has lost the profile, and the person has signed in to it outside of this program.
    tool.runScript("--profile " + name, "exit 1");
    tool.signIn("nora");
    EXPECT_EQ(await(VynCLI::profile(cli, "nora")), "own");
    EXPECT_EQ(Files::read(accountFile()), name.toUtf8());
}

TEST_F(VynCLITest, RemovesTheProfileOfAFailedSignIn) {
    tool.signIn("paul");
    tool.runScript("logout", "");
    tool.runScript("login", "");
    EXPECT_EQ(failure(VynCLI::login(cli, "nora")), Kind::signIn);
    tool.runScript("login", "exit 1");
    EXPECT_EQ(failure(VynCLI::login(cli, "nora")), Kind::setup);
    EXPECT_EQ(Files::read(accountFile()), std::nullopt);
    const auto calls = tool.calls();
    ASSERT_EQ(calls.size(), 5);
    for (const auto& [login, logout] : {std::pair(0, 2), std::pair(3, 4)})
        EXPECT_EQ(calls[logout], "logout --profile " + calls[login].section(' ', 1, 1));
}

TEST_F(VynCLITest, RemovesTheProfileOfACancelledSignInOnceItHasEnded) {
    tool.runScript("logout", "");
    // The agent tool still signs in after it has been asked to terminate.
    tool.runScript("login", "trap 'sleep 0.2; echo signed in >>\"$folder/calls\"; exit' TERM\n"
                            "touch \"$folder/begun\"; while :; do sleep 0.05; done");
    TaskScope scope;
    const auto login = scope.start(VynCLI::login(cli, "nora"));
    EVENTUALLY(QFileInfo::exists(cli.home + "/bin/begun"));
    login.cancel();
    EVENTUALLY(!login);
    EVENTUALLY(tool.calls().size() == 3);
    EXPECT_EQ(tool.calls()[1], "signed in");
    EXPECT_EQ(tool.calls()[2], "logout --profile " + tool.calls()[0].section(' ', 1, 1));
}

// Workspaces

TEST_F(VynCLITest, GivesEachAgentItsWorkspace) {
    EXPECT_EQ(cli.workspace(agent), workspace);
    EXPECT_EQ(cli.workspace(agent.toUpper()), workspace);
    EXPECT_THROW(cli.workspace("agent"), NetworkError);
    tool.bind(workspace, agent, "own");
    EXPECT_EQ(cli.workspace(agent), workspace);
    // The id of another agent begins with the same characters.
    EXPECT_THROW(cli.workspace("1b4e28ba-2fa1-4000-8000-000000000000"), VynCLI::Failure);
    Files::remove(cli.home + "/agents/" + workspace + "/agent.json");
    EXPECT_THROW(cli.workspace(agent), VynCLI::Failure);
}

TEST_F(VynCLITest, RecognizesThisComputer) {
    const auto onMachine = [&](const QString& machine) {
        return cli.isHere({.name = workspace, .machine = machine, .chat = "chat", .setup = agent});
    };
    EXPECT_TRUE(onMachine(tool.machine.toUpper()));
    EXPECT_FALSE(onMachine(agent));
    for (const auto& text : {tool.machine, QString("vyn-cli-none"), QString()}) {
        Files::write(cli.home + "/client-id", text.toUtf8());
        EXPECT_FALSE(onMachine(tool.machine));
        EXPECT_FALSE(onMachine("none"));
        EXPECT_FALSE(onMachine(""));
    }
    Files::remove(cli.home + "/client-id");
    EXPECT_FALSE(onMachine(tool.machine));
}

TEST_F(VynCLITest, FindsTheProfileOfAWorkspace) {
    tool.signIn("nora");
    tool.bind(workspace, agent, "first");
    EXPECT_EQ(await(VynCLI::verifiedBinding(cli, here, "nora")), "first");
    EXPECT_EQ(failure(VynCLI::verifiedBinding(cli, here, "paul")), Kind::signIn);
    // A workspace stays with the profile that has created it, even if there is a newer profile.
    EXPECT_EQ(await(VynCLI::pairingProfile(cli, agent, "nora")), "first");
    tool.runScript("--profile first", "exit 1");
    tool.signIn("nora");
    EXPECT_EQ(await(VynCLI::pairingProfile(cli, agent, "nora")), "own");

    auto elsewhere = here;
    elsewhere.machine = agent;
    auto other = here;
    other.setup = "other";
    EXPECT_EQ(failure(VynCLI::verifiedBinding(cli, elsewhere, "nora")), Kind::occupied);
    EXPECT_EQ(failure(VynCLI::verifiedBinding(cli, other, "nora")), Kind::occupied);
    for (const auto* name :
         {"", ".", "..", "-x", "a/b", "a\\b", "a:b", "a\nb", "../agents/vyn-1b4e28ba2fa1"}) {
        auto outside = here;
        outside.name = name;
        EXPECT_EQ(failure(VynCLI::verifiedBinding(cli, outside, "nora")), Kind::occupied) << name;
    }
    tool.bind(workspace, agent, "-first");
    EXPECT_EQ(failure(VynCLI::verifiedBinding(cli, here, "nora")), Kind::occupied);
}

// Processes

TEST_F(VynCLITest, StartsOnlyAStoppedAgent) {
    tool.bind(workspace, agent, "own");
    const auto status = [&](const QJsonObject& runtime, const QString& name = workspace) {
        return QJsonObject{{"agent", name}, {"runtime", runtime}};
    };
    const QJsonObject stopped{{"clientRunning", false}, {"state", "stopped"}};
    const auto reconnect = [&](const QJsonArray& agents, bool wanted = true) {
        tool.answer("agent status", {{"agents", agents}});
        return failure(VynCLI::reconnect(cli, here, "own", [wanted] { return wanted; }));
    };
    tool.answer("agent restart", {{"success", true}, {"agentName", workspace}});
    for (const auto& agents : {QJsonArray{status({{"state", "stopped"}})},
                               QJsonArray{status({{"clientRunning", false}, {"state", "crashed"}})},
                               QJsonArray{status({{"clientRunning", true}, {"state", "stopped"}})},
                               QJsonArray{status(stopped), status(stopped, "other")},
                               QJsonArray{status(stopped, "other")}, QJsonArray()})
        EXPECT_EQ(reconnect(agents), Kind::setup);
    EXPECT_EQ(reconnect({status(stopped)}, false), Kind::setup);
    EXPECT_EQ(tool.calls().filter("restart").size(), 0);
    EXPECT_EQ(reconnect({status(stopped)}), std::nullopt);
    EXPECT_EQ(tool.calls().last(), "agent restart " + workspace + " --json");

    for (const auto& receipt : {QJsonObject{{"success", false}, {"agentName", workspace}},
                                QJsonObject{{"success", true}, {"agentName", "other"}}, QJsonObject()}) {
        tool.answer("agent restart", receipt);
        EXPECT_EQ(reconnect({status(stopped)}), Kind::setup);
    }
    EXPECT_EQ(failure(VynCLI::stopped(cli, here, "second")), Kind::occupied);
}

TEST_F(VynCLITest, PairsWithACode) {
    const QJsonObject pairing{
        {"status", "bound"}, {"assistantId", agent}, {"conversationId", "chat"}, {"machineId", tool.machine}};
    tool.answer("agent create", {{"ok", true}, {"pairing", pairing}});
    const auto code = "_" + QString(19, '-');
    EXPECT_EQ(await(VynCLI::pair(cli, vyn, "own", code)), tool.machine);
    EXPECT_EQ(tool.calls().last(),
              "agent create " + workspace + " --account own --runtime vyn --pair " + code + " --json");
    const auto calls = tool.calls().size();
    for (const auto& wrong : {QString(19, 'a'), QString(257, 'a'), "-" + QString(20, 'a'),
                              QString(20, 'a') + '\n', QString(20, u'ä')})
        EXPECT_EQ(failure(VynCLI::pair(cli, vyn, "own", wrong)), Kind::setup);
    EXPECT_EQ(tool.calls().size(), calls);

    for (const auto& [key, value] : {std::pair("status", "pending"), std::pair("assistantId", "other"),
                                     std::pair("conversationId", "other"), std::pair("machineId", "")}) {
        auto other = pairing;
        other[key] = value;
        tool.answer("agent create", {{"ok", true}, {"pairing", other}});
        EXPECT_EQ(failure(VynCLI::pair(cli, vyn, "own", code)), Kind::setup) << key;
    }
    tool.bind(workspace, "other", "own");
    EXPECT_EQ(failure(VynCLI::pair(cli, vyn, "own", code)), Kind::occupied);
}
