#include "SignedIn.h"
#include "ViewTest.h"
#include "VynConnectors.h"
#include "VynContacts.h"

namespace {

constexpr auto agents = "/api/v1/users/me/agents/{agent}";
constexpr auto requests = "/api/v1/permissions/requests";

void populate(Service& service) {
    const auto atlas = service.agent("Atlas", "elis").id;
    service.agent("Ledger", "elis");
    service.agent("Harbor", "ines");
    for (const auto* name : {"Maya Lindqvist", "Tomás Rey", "Oskar Holm"})
        service.contacts.connect(atlas, service.id(name));
    service.contacts.connect(service.id("elis"), service.id("Hana Kato"));
    service.contacts.connect(service.id("elis"), service.id("Nora Hayes"));
    // He has blocked the agent.
    service.contacts.block(service.id("Oskar Holm"), atlas, true);
    service.contacts.connect(atlas, service.id("Oskar Holm"));
    service.contacts.ask(service.id("harbor"), atlas);
    service.contacts.ask(atlas, service.id("Lena Park"));
}

struct Home {
    SignedIn elis{"elis", populate};
    ManagedVyn atlas = vyn("Atlas");

    ManagedVyn vyn(const QString& name) {
        const auto all = await(ManagedVyn::load(elis.session()));
        return *std::ranges::find(all, name, [](const ManagedVyn& vyn) { return vyn.profile.displayName; });
    }
    QString id(const QString& name) { return elis.service.id(name); }
    service::Relation relation(const QString& name) {
        return elis.service.contacts.relation(atlas.profile.id, id(name));
    }
};

class VynPagesTest : protected Home, public ViewTest {
protected:
    ~VynPagesTest() override { show("Item {}"); }

    void showContacts() {
        contacts = makeForViews<VynContacts>(elis.session(), atlas);
        page = show(R"(
            Rectangle {
                id: panel
                required property VynContacts contacts
                property bool wentBack: false
                width: 360
                height: 526
                color: Theme.popover
                Component.onCompleted: Theme.reducedMotion = true
                VynContactsPage {
                    anchors.fill: parent
                    contacts: panel.contacts
                    vyn: "Atlas"
                    onBack: panel.wentBack = true
                }
            })",
                    {{"contacts", QVariant::fromValue(contacts.get())}});
        EVENTUALLY(named("Maya Lindqvist"));
    }
    void press(const QString& name) {
        if (!waitUntil([&] { return named(name) && named(name)->isEnabled(); })) {
            picture().save("/work/tmp/access1.png");
            throw std::runtime_error(name.toStdString());
        }
        picture();
        click(named(name));
    }
    using ViewTest::press;

    std::shared_ptr<VynContacts> contacts;
    QQuickItem* page = nullptr;
};

} // namespace

TEST_F(VynPagesTest, ShowsWhomAnAgentKnows) {
    showContacts();
    // Who can't be reached has neither a name nor a page.
    ASSERT_TRUE(named("Unavailable"));
    EXPECT_FALSE(named("Unavailable")->isEnabled());
    press("Search");
    type("@TOM");
    EVENTUALLY(named("Tomás Rey") && !named("Maya Lindqvist"));
    type("x");
    EVENTUALLY(named("No contacts found"));
    press("Blocked");
    EVENTUALLY(named("No blocked accounts"));
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Contacts"));
    for (int tab = 3; tab > 0; --tab)
        press(Qt::Key_Left);
    EVENTUALLY(named("Maya Lindqvist"));

    press("Maya Lindqvist");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Starred"));
    press(Qt::Key_Space);
    EVENTUALLY(relation("Maya Lindqvist").starred);
    EVENTUALLY(focusName() == "Starred" && focused()->property("checked").toBool());
    press("Block");
    EVENTUALLY(named("Block Maya Lindqvist for Atlas?"));
    press("Cancel");
    press("Disconnect");
    EVENTUALLY(named("Disconnect Maya Lindqvist from Atlas?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Disconnect Maya Lindqvist from Atlas?"));
    press(Qt::Key_Escape);
    EVENTUALLY(named("Tomás Rey"));
    press(Qt::Key_Escape);
    EXPECT_TRUE(page->property("wentBack").toBool());
}
