#include "ChatEvents.h"
#include "ChatStore.h"
#include "SignedInUser.h"
#include "ViewTest.h"
#include "VynInfoModel.h"

using service::Fault;

namespace {

void populate(Service& service) {
    const auto atlas = service.agent("Atlas", "elis").id;
    service.agent("Ledger", "elis");
    const auto harbor = service.agent("Harbor", "ines").id;
    for (const auto* name : {"Maya Lindqvist", "Tomás Rey", "Oskar Holm"})
        service.contacts.connect(atlas, service.id(name));
    for (const auto* name : {"Hana Kato", "Lena Park"})
        service.contacts.connect(service.id("elis"), service.id(name));
    // Oskar has blocked the agent, and is still connected with it.
    service.contacts.block(service.id("Oskar Holm"), atlas, true);
    service.contacts.connect(atlas, service.id("Oskar Holm"));
    service.contacts.ask(harbor, atlas);
    service.contacts.ask(service.id("Paul Mensah"), atlas);
    service.contacts.ask(atlas, service.id("Lena Park"));
    for (const auto* provider : {"gmail", "github"})
        service.world.connections.add(
            {.id = service.id("elis") + ' ' + provider, .account = service.id("elis"), .provider = provider});
    service.world.grant(atlas, "notion", true);
}

struct Home {
    SignedInUser elis{"elis", populate};
    std::shared_ptr<VynInfoModel> info = makeSharedDeletedLater<VynInfoModel>(elis.session(), std::nullopt);
    const QString atlas = elis.service.id("atlas");
};

class VynPagesTest : protected Home, public ViewTest {
protected:
    VynPagesTest() {
        await(info->reload());
        info->select(*elis.service.agent("Atlas", "elis").assistant);
    }
    ~VynPagesTest() override { show("Item {}"); }

    void open(const QString& page) {
        panel = show(QString(R"(
            Rectangle {
                id: panel
                required property ChatStore store
                required property VynInfoModel info
                property bool wentBack: false
                width: 360
                height: 526
                color: Theme.popover
                Component.onCompleted: Theme.reducedMotion = true
                %1 {
                    anchors.fill: parent
                    store: panel.store
                    info: panel.info
                    onBack: panel.wentBack = true
                }
            })")
                         .arg(page),
                     {{"store", QVariant::fromValue(&elis.session().get<ChatStore>())},
                      {"info", QVariant::fromValue(info.get())}});
    }
    void openContacts(const QString& tab) {
        open("VynContactsPage");
        press(tab);
    }
    void press(const QString& name) {
        ASSERT_TRUE(waitUntil([&] { return named(name) && named(name)->isEnabled(); })) << name.toStdString();
        picture();
        click(named(name));
    }
    using ViewTest::press;
    /// Toggles a switch by keyboard, and checks that it keeps the focus.
    void turn(const QString& name, bool on) {
        EVENTUALLY((press(Qt::Key_Tab), focusName() == name));
        EXPECT_NE(focused()->property("checked").toBool(), on) << name.toStdString();
        press(Qt::Key_Space);
        EVENTUALLY(focusName() == name && focused()->property("checked").toBool() == on);
    }

    service::Relation relation(const QString& name) {
        return elis.service.contacts.relation(atlas, elis.service.id(name));
    }
    void lose(const QByteArray& method, const QByteArray& route) {
        elis.service.server.fault(method, "/api/v1/" + route, {.kind = Fault::handledThenCut, .times = 1});
    }

    QQuickItem* panel = nullptr;
};

constexpr auto unsure = "Couldn’t confirm the change. Check the current status.";

} // namespace

TEST_F(VynPagesTest, ListsTheContactsOfAnAgent) {
    openContacts("Blocked");
    EVENTUALLY(named("No blocked accounts"));
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Contacts"));
    for (int tab = 3; tab > 0; --tab)
        press(Qt::Key_Left);
    // A contact that isn't available has neither a name nor a page.
    EVENTUALLY(named("Unavailable"));
    EXPECT_FALSE(named("Unavailable")->isEnabled());
    press("Search");
    type("@TOM");
    EVENTUALLY(named("Tomás Rey") && !named("Maya Lindqvist"));
    type("x");
    EVENTUALLY(named("No contacts found"));
    press(Qt::Key_Backspace);

    press("Tomás Rey");
    turn("Starred", true);
    EXPECT_TRUE(relation("Tomás Rey").starred);
    press("Block");
    EVENTUALLY(named("Block Tomás Rey for Atlas?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Block Tomás Rey for Atlas?"));
    press(Qt::Key_Escape);
    EVENTUALLY(named("Search"));
    press(Qt::Key_Escape);
    EXPECT_TRUE(panel->property("wentBack").toBool());
    EXPECT_FALSE(relation("Tomás Rey").blocked);
}

TEST_F(VynPagesTest, UpdatesTheContactsWhileTheyAreShown) {
    auto& events = elis.session().get<ChatEvents>();
    TaskScope scope;
    scope.start(events.listen());
    EVENTUALLY(events.isOpen());
    openContacts("Contacts");
    EVENTUALLY(named("Maya Lindqvist"));
    EXPECT_FALSE(named("Hana Kato"));
    elis.service.contacts.connect(atlas, elis.service.id("Hana Kato"));
    EVENTUALLY(named("Hana Kato"));

    press("Maya Lindqvist");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Starred"));
    elis.service.contacts.change(atlas, elis.service.id("Maya Lindqvist"),
                                 [](service::Relation& relation) { relation.starred = true; });
    elis.service.contacts.notifyAccount(atlas, "contact.updated", elis.service.id("Maya Lindqvist"));
    EVENTUALLY(focusName() == "Starred" && focused()->property("checked").toBool());
}

TEST_F(VynPagesTest, BlocksAndDisconnectsWhenTheUserAgrees) {
    const auto agree = [&](const QString& question, const QString& action) {
        EVENTUALLY(named(question));
        press(Qt::Key_Tab);
        EXPECT_EQ(focusName(), action);
        press(Qt::Key_Return);
    };
    openContacts("Contacts");
    press("Maya Lindqvist");
    press("Disconnect");
    // The service carries out the request, but the response is lost.
    lose("DELETE", "permissions/accounts/{account}/friendships/{other}");
    agree("Disconnect Maya Lindqvist from Atlas?", "Disconnect");
    EVENTUALLY(named(unsure));
    EVENTUALLY(!named("Maya Lindqvist"));
    EXPECT_FALSE(relation("Maya Lindqvist").isContact);

    press("Tomás Rey");
    EXPECT_FALSE(named(unsure));
    press("Block");
    agree("Block Tomás Rey for Atlas?", "Block");
    EVENTUALLY(!named("Disconnect") && !named("Tomás Rey"));
    press("Blocked");
    press("Tomás Rey");
    press("Unblock");
    EVENTUALLY(named("No blocked accounts"));
    EXPECT_FALSE(relation("Tomás Rey").blocked);
}

TEST_F(VynPagesTest, AnswersRequests) {
    openContacts("Requests");
    press("Requests (3)");
    press("Harbor");
    EVENTUALLY(named("@harbor · Vyn by @ines"));
    press("Accept");
    EVENTUALLY(named("Requests (2)"));
    EXPECT_TRUE(relation("harbor").isContact);
    press("Paul Mensah");
    lose("POST", "permissions/requests/{request}/decision");
    press("Decline");
    EVENTUALLY(named(unsure) && named("Requests (1)"));
    press("Lena Park");
    press("Withdraw request");
    EVENTUALLY(named("No requests"));
    press("Add");
    EVENTUALLY(named("Lena Park"));
}

TEST_F(VynPagesTest, InvitesNewContacts) {
    openContacts("Add");
    press("Ledger");
    press("Connect");
    EVENTUALLY(relation("ledger").isContact && !named("Ledger"));
    press("Hana Kato");
    press("Send request");
    EVENTUALLY(named("Requests (4)"));
    EXPECT_FALSE(relation("Hana Kato").isContact);
}

TEST_F(VynPagesTest, ShowsWhyContactsCannotBeLoaded) {
    elis.service.server.fault("GET", "/api/v1/permissions", {.kind = Fault::refused, .status = 403});
    openContacts("Requests");
    EVENTUALLY(named("This is no longer available to your account."));
    elis.service.server.removeFault("GET", "/api/v1/permissions");
    press("Retry");
    EVENTUALLY(named("Harbor"));
}

TEST_F(VynPagesTest, GrantsAndRevokesConnectors) {
    open("VynConnectorsPage");
    EVENTUALLY(named("GitHub"));
    turn("GitHub", true);
    turn("Gmail", true);
    // Notion is no longer connected, so it disappears once it is revoked.
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Notion"));
    press(Qt::Key_Space);
    EVENTUALLY(!named("Notion"));
    const auto grants = elis.service.world.policyOf(atlas).grants;
    EXPECT_EQ(grants, (std::vector<QString>{"github", "gmail"}));

    lose("DELETE", "users/me/agents/{agent}/integration-grants/{provider}");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Gmail"));
    press(Qt::Key_Space);
    press("Retry");
    EVENTUALLY(named("Gmail"));
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Gmail"));
    EXPECT_FALSE(focused()->property("checked").toBool());
}

TEST_F(VynPagesTest, MainAgentCannotBeHidden) {
    elis.service.world.settings.add(
        {.id = elis.service.id("elis"), .primaryAssistantId = info->vyn.value().id});
    await(info->reload());
    open("VynPrivacyPage");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Visibility"));
    press(Qt::Key_Space);
    EVENTUALLY(named("Anyone"));
    EXPECT_FALSE(named("Only you"));
}

TEST_F(VynPagesTest, ChangesThePolicyOfAnAgent) {
    open("VynPrivacyPage");
    turn("Pause messages", true);
    turn("Manage contact requests", true);
    turn("Like and comment on posts", false);
    const auto policy = elis.service.world.policyOf(atlas);
    EXPECT_TRUE(policy.paused && policy.manageContactRequests && !policy.allowPostEngagement);

    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Visibility"));
    press(Qt::Key_Space);
    press("Only you");
    EVENTUALLY(info->vyn.value().profile.visibility == 0 && named("Visibility"));
    // The policy has been changed on another device.
    ++elis.service.world.policies.edit(atlas).version;
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Pause messages"));
    press(Qt::Key_Space);
    EVENTUALLY(named("This was changed elsewhere."));
    press("Retry");
    EVENTUALLY(named("Pause messages"));
}
