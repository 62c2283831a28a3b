#include "VynInfoModel.h"

#include "FailureNotices.h"
#include "NetworkError.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray settingsRoute = "/api/v1/users/me/settings";
const QByteArray agentsRoute = "/api/v1/users/me/agents";
const QByteArray agentRoute = "/api/v1/users/me/agents/{agent}";
const QString unavailable = "This is no longer available to your account.";

/// Nora's agents are Atlas, her main one, Ledger and Scout.
class VynInfoModelTest : public testing::Test {
protected:
    VynInfoModelTest() {
        for (const auto* name : {"Atlas", "Ledger", "Scout"})
            nora.service.agent(name, "nora");
        nora.service.world.settings.add({.id = nora.service.id("nora"), .primaryAssistantId = id("Atlas")});
        await(info->reload());
    }
    QString id(const QString& name) { return *nora.service.agent(name, "nora").assistant; }
    QString account(const QString& name) { return nora.service.agent(name, "nora").id; }
    void open(const QString& name) {
        info->select(id(name));
        ASSERT_EQ(info->vyn.value().name(), name);
    }
    std::vector<QString> choices() const {
        std::vector<QString> names;
        for (const auto& vyn : info->mainChoices())
            names.push_back(vyn.name());
        return names;
    }
    QString main() const { return info->vyns.value().empty() ? QString() : info->vyns.value()[0].name(); }
    void fault(const QByteArray& method, const QByteArray& route, Fault::Kind kind) {
        nora.service.server.fault(method, route, {.kind = kind, .times = 1});
    }
    /// The error message of the change, or empty.
    static QString problem(Task<> change) {
        try {
            await(std::move(change));
        } catch (const std::exception& failure) {
            return describe(failure);
        }
        return {};
    }

    SignedInUser nora;
    std::shared_ptr<VynInfoModel> info = makeSharedDeletedLater<VynInfoModel>(nora.session(), std::nullopt);
};

} // namespace

TEST_F(VynInfoModelTest, MainAgentCanBeChangedFromThePageOfAnyAgent) {
    EXPECT_THAT(choices(), ElementsAre());
    open("Atlas");
    EXPECT_THAT(choices(), ElementsAre("Ledger", "Scout"));
    await(info->makeMain(id("Ledger")));
    EXPECT_EQ(info->error, "");
    EXPECT_EQ(main(), "Ledger");
    EXPECT_THAT(choices(), ElementsAre("Atlas")) << "the open agent, which is no longer the main one";
    await(info->makeMain(id("Scout")));
    EXPECT_EQ(main(), "Ledger") << "Scout isn't one of the choices";
}

TEST_F(VynInfoModelTest, ReloadsTheMainAgentAfterChangingIt) {
    const auto answered = [](const QByteArray& body) {
        return Fault{.kind = Fault::refused, .status = 200, .body = body, .times = 1};
    };
    const std::tuple<Fault, QString, QString> cases[] = {
        {{.kind = Fault::handledThenCut, .times = 1}, "", "Scout"},
        {{.kind = Fault::refused, .status = 500, .times = 1}, "Broken for a test.", "Atlas"},
        {answered("{}"), "Unexpected response. Try again.", "Atlas"},
        {answered("{\"primary_assistant_id\":\"" + id("Scout").toUtf8() + "\"}"),
         "Couldn’t confirm the change. Check the current setting before trying again.", "Atlas"}};
    for (const auto& [fault, error, after] : cases) {
        nora.service.world.settings.add({.id = nora.service.id("nora"), .primaryAssistantId = id("Atlas")});
        await(info->reload());
        open("Atlas");
        nora.service.server.fault("PATCH", settingsRoute, fault);
        await(info->makeMain(id("Scout")));
        EXPECT_EQ(info->error, error);
        EXPECT_EQ(main(), after);
        EXPECT_FALSE(info->busy);
        // No page is open here, so the error appears as a notice.
        EXPECT_EQ(FailureNotices::shared().text, error.isEmpty() ? "" : "Main Vyn: " + error);
        FailureNotices::shared().dismiss();
        if (!error.isEmpty()) {
            info->retry();
            EVENTUALLY(!info->busy && main() == "Scout");
        }
    }
}

TEST_F(VynInfoModelTest, RetriesTheChangeOfTheMainAgentAfterAnOutage) {
    open("Scout");
    nora.service.server.fault("PATCH", settingsRoute, {.kind = Fault::cut});
    nora.service.server.fault("GET", agentsRoute, {.kind = Fault::cut});
    await(info->makeMain(id("Scout")));
    EXPECT_NE(info->error, "");
    EXPECT_FALSE(info->loaded);
    nora.service.server.removeFault("PATCH", settingsRoute);
    nora.service.server.removeFault("GET", agentsRoute);
    info->retry();
    EVENTUALLY(!info->busy && main() == "Scout");
    EXPECT_EQ(info->error, "");
}

TEST_F(VynInfoModelTest, ShowsOnlyConfirmedChangesOfAnAgent) {
    using namespace ProfileField;
    open("Ledger");
    const auto ledger = account("Ledger");
    EXPECT_EQ(problem(info->save(name, " Books ", ledger)), "");
    EXPECT_EQ(info->vyn.value().name(), "Books");
    fault("PATCH", agentRoute, Fault::handledThenCut);
    EXPECT_EQ(problem(info->save(username, "@books.kept", ledger)), "");
    EXPECT_EQ(info->vyn.value().handle(), "@books.kept");
    fault("PATCH", agentRoute, Fault::cut);
    EXPECT_NE(problem(info->save(bio, "Counts", ledger)), "");
    EXPECT_EQ(info->vyn.value().bio(), "");

    EXPECT_EQ(problem(info->setVisibility(0)), "");
    EXPECT_TRUE(info->vyn.value().isHidden());
    const auto photo = [&] { return nora.service.world.accounts.find(ledger)->picture; };
    EXPECT_NE(problem(info->upload("no picture", ledger)), "");
    EXPECT_FALSE(photo());

    const auto sent = nora.service.server.requests("PATCH", agentRoute).size();
    EXPECT_EQ(problem(info->setVisibility(3)), unavailable);
    EXPECT_EQ(problem(info->save(name, "", ledger)), unavailable);
    EXPECT_EQ(problem(info->save(tickle, "toe", ledger)), unavailable);
    EXPECT_EQ(problem(info->save(name, "Scout", account("Scout"))), unavailable) << "another agent is open";
    open("Atlas");
    EXPECT_EQ(problem(info->setVisibility(0)), unavailable) << "the main agent can't be hidden";
    EXPECT_EQ(nora.service.server.requests("PATCH", agentRoute).size(), sent);
}

TEST_F(VynInfoModelTest, RejectsAResponseAboutAnotherAgent) {
    open("Ledger");
    const QJsonObject other{{"id", account("Scout")},  {"creator_user_id", nora.service.id("nora")},
                            {"user_type", 1},          {"is_active", true},
                            {"display_name", "Scout"}, {"visibility", 1}};
    nora.service.server.fault("PATCH", agentRoute,
                              {.kind = Fault::refused, .status = 200, .body = compactJson(other)});
    EXPECT_EQ(problem(info->setVisibility(1)), "Unexpected response. Try again.");
    EXPECT_EQ(info->vyn.value().name(), "Ledger");
}

TEST_F(VynInfoModelTest, AllowsNoChangesDuringALoad) {
    open("Ledger");
    fault("GET", "/api/v1/users/me/agents", Fault::held);
    TaskScope scope;
    scope.start(info->reload());
    EVENTUALLY(info->busy);
    info->select("");
    EXPECT_EQ(info->vyn.value().name(), "Ledger");
    EXPECT_EQ(problem(info->setVisibility(1)), unavailable);
    nora.service.server.removeFault("GET", "/api/v1/users/me/agents");
    EVENTUALLY(!info->busy);
    EXPECT_EQ(info->error, "");
}

TEST_F(VynInfoModelTest, KeepsTheOpenAgentIfTheListCannotBeLoaded) {
    open("Ledger");
    fault("GET", "/api/v1/users/me/agents", Fault::refused);
    await(info->reload());
    EXPECT_FALSE(info->loaded);
    EXPECT_FALSE(info->contacts);
    info->select("");
    EXPECT_NE(info->error, "");
    await(info->reload());
    EXPECT_EQ(info->error, "");
    EXPECT_EQ(info->vyn.value().name(), "Ledger");
    EXPECT_TRUE(info->contacts);

    nora.service.world.accounts.remove(account("Ledger"));
    await(info->reload());
    EXPECT_EQ(info->error, "This Vyn is unavailable.");
    EXPECT_EQ(info->vyn.value().id, "");
}

TEST_F(VynInfoModelTest, OpensNoOtherAgentIfCreatedForOne) {
    const auto source = info->vyns.value()[1].identity().value();
    const auto alone = makeSharedDeletedLater<VynInfoModel>(nora.session(), source);
    await(alone->reload());
    EXPECT_EQ(alone->vyn.value().name(), "Ledger");
    alone->select(id("Atlas"));
    EXPECT_EQ(alone->vyn.value().name(), "Ledger");

    const auto moved = makeSharedDeletedLater<VynInfoModel>(
        nora.session(), VynIdentity{.id = source.id, .chat = "another", .agent = source.agent});
    await(moved->reload());
    EXPECT_EQ(moved->error, "This Vyn is unavailable.");
}

TEST_F(VynInfoModelTest, LoadsContactsAndConnectorsInAdvance) {
    open("Ledger");
    EXPECT_FALSE(info->contacts->loaded);
    await(info->prepareAccess());
    EXPECT_TRUE(info->contacts->loaded && info->connectors->loaded);
    open("Scout");
    EXPECT_FALSE(info->contacts->loaded);
}
