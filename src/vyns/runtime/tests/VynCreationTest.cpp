#include "VynCreation.h"

#include "Files.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "SignedInUser.h"
#include "VynComputer.h"

#include <QDir>
#include <QJsonDocument>

using service::Fault;

namespace {

const QByteArray route = "/api/v1/me/assistants";

class VynCreationTest : public testing::Test {
protected:
    VynCreationTest() { nora.service.runtimes.setupTime = 1ms; }
    ~VynCreationTest() override { Files::remove(folder()); }

    VynCreation& creation() { return nora.session().get<VynCreation>(); }
    QString folder() { return VynCreation::directory(nora.session().account.id); }
    QStringList files() { return QDir(folder()).entryList(QDir::Files); }
    Chat create(const QString& name, bool local = false) { return await(creation().create(name, local)); }
    QString failure(const QString& name) {
        try {
            create(name);
            return {};
        } catch (const std::exception& error) {
            return describe(error);
        }
    }
    void fault(Fault fault) { nora.service.server.fault("POST", route, fault); }
    size_t agents() {
        return std::ranges::count_if(nora.service.world.accounts,
                                     [](const auto& entry) { return entry.second.isAgent(); });
    }

    ManualClock clock;
    SignedInUser nora;
};

} // namespace

TEST_F(VynCreationTest, CreatesAnAgentInTheCloud) {
    const auto chat = create("  Quill ");
    EXPECT_EQ(chat.title, "Quill");
    EXPECT_EQ(nora.session().get<Inbox>().row(chat.conversationId)->peerKind, "agent");
    EXPECT_EQ(files(), QStringList("setup-" + Files::hashedName(chat.conversationId)));

    auto* const computer = creation().knownComputer(chat.conversationId);
    ASSERT_TRUE(computer);
    EXPECT_TRUE(computer->showInChat);
    EXPECT_EQ(computer->state, VynComputer::SettingUp);
    EVENTUALLY((clock.advance(100ms), computer->state == VynComputer::Cloud));
    EXPECT_FALSE(computer->showInChat);
    EXPECT_TRUE(files().isEmpty());
    EXPECT_TRUE(computer->waitingForGreeting);
    clock.advance(30s);
    EXPECT_FALSE(computer->waitingForGreeting);
}

TEST_F(VynCreationTest, CreatesNoSecondAgentAfterALostResponse) {
    fault({.kind = Fault::handledThenCut});
    EXPECT_NE(failure("Quill"), "");
    nora.service.server.removeFault("POST", route);
    EXPECT_EQ(files(), QStringList("request"));

    nora.restart();
    ASSERT_TRUE(creation().pending.value());
    EXPECT_EQ(creation().pending.value()->name, "Quill");
    EXPECT_EQ(failure("Other"), "Retry the previous request first.");
    create("Quill");
    EXPECT_EQ(agents(), 1u);
    EXPECT_FALSE(creation().pending.value());
    const auto sent = nora.service.server.requests("POST", route);
    EXPECT_EQ(QJsonDocument::fromJson(sent.front().body), QJsonDocument::fromJson(sent.back().body));
}

TEST_F(VynCreationTest, ForgetsADefinitelyRefusedAttempt) {
    const auto refusal = [](int status, const char* type) {
        return Fault{.kind = Fault::refused,
                     .status = status,
                     .body = QByteArray(R"({"error":{"type":")") + type + R"(","message":"Five at most."}})",
                     .times = 1};
    };
    fault(refusal(403, "any"));
    EXPECT_EQ(failure("Quill"), "Five at most.");
    EXPECT_FALSE(creation().pending.value());

    // After a retry, the first request may already have created the agent.
    fault({.kind = Fault::refused, .status = 503, .times = 1});
    failure("Quill");
    for (const auto& [status, type, stays] : {std::tuple(409, "other", true),
                                              {400, "assistant_create_invalid_name", false},
                                              {409, "cloud_computer_limit_reached", false}}) {
        if (!creation().pending.value()) {
            fault({.kind = Fault::refused, .status = 503, .times = 1});
            failure("Quill");
        }
        fault(refusal(status, type));
        EXPECT_EQ(failure("Quill"), "Five at most.");
        EXPECT_EQ(creation().pending.value().has_value(), stays) << type;
        EXPECT_EQ(files().isEmpty(), !stays) << type;
    }
}

TEST_F(VynCreationTest, RejectsInconsistentResponses) {
    const auto id = [] { return service::newId(); };
    const QJsonObject made{{"id", id()},
                           {"creator_user_id", nora.service.id("nora")},
                           {"account_user_id", id()},
                           {"conversation_id", id()},
                           {"settings", QJsonObject()}};
    for (const auto& [key, value] : {std::pair<const char*, QString>{"creator_user_id", id()},
                                     {"account_user_id", nora.service.id("nora")},
                                     {"id", "../" + id()},
                                     {"conversation_id", "chat"}}) {
        auto wrong = made;
        wrong[key] = value;
        fault({.kind = Fault::refused, .status = 200, .body = QJsonDocument(wrong).toJson()});
        EXPECT_EQ(failure("Quill"), "Unexpected response. Try again.") << key;
        EXPECT_TRUE(creation().pending.value());
    }
}

TEST_F(VynCreationTest, CreatesAChatForAnAgentWithoutOne) {
    const auto& quill = nora.service.agent("Quill", "nora");
    const QJsonObject made{{"id", *quill.assistant},
                           {"creator_user_id", *quill.owner},
                           {"account_user_id", quill.id},
                           {"settings", QJsonObject()}};
    fault({.kind = Fault::refused, .status = 200, .body = QJsonDocument(made).toJson()});
    EXPECT_EQ(create("Quill").conversationId, nora.service.direct("nora", "quill"));
}

TEST_F(VynCreationTest, ValidatesNames) {
    const auto scalars = [](int count) { return QString("🙂").repeated(count); };
    EXPECT_TRUE(VynCreation::valid(scalars(100)));
    EXPECT_FALSE(VynCreation::valid(scalars(101)));
    EXPECT_FALSE(VynCreation::valid("a" + QString(QChar(0))));
    EXPECT_EQ(failure("  "), "This is no longer available to your account.");
    EXPECT_TRUE(nora.service.server.requests("POST", route).empty());
}

TEST_F(VynCreationTest, ContinuesASetupWhenTheChatIsOpened) {
    nora.service.runtimes.setupTime = 1h;
    const auto chat = create("Quill");
    nora.restart();
    auto other = chat;
    other.assistantId = service::newId();
    creation().resume(other);
    EXPECT_FALSE(creation().knownComputer(chat.conversationId));
    creation().resume(chat);
    auto* const computer = creation().knownComputer(chat.conversationId);
    ASSERT_TRUE(computer);
    EXPECT_TRUE(computer->showInChat);
    EVENTUALLY(computer->state == VynComputer::SettingUp);
    creation().resume(chat);
    EXPECT_EQ(creation().knownComputer(chat.conversationId), computer);
}

TEST_F(VynCreationTest, SendsNoRequestWithoutTheAgentTool) {
    try {
        create("Quill", true);
        FAIL();
    } catch (const VynCLI::Failure& failure) {
        EXPECT_EQ(failure.kind, VynCLI::Failure::Kind::missing);
    }
    EXPECT_TRUE(files().isEmpty());
    EXPECT_TRUE(nora.service.server.requests("POST", route).empty());
    EXPECT_FALSE(creation().working);
}
