#include "ChatStore.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

using service::Fault;

namespace {

const QByteArray agentsRoute = "/api/v1/users/me/agents";

/// Nora's agents are Atlas, her main one, Ledger and Scout.
class VynInfoPanelTest : protected SignedInUser, public ViewTest {
protected:
    VynInfoPanelTest() {
        for (const auto* name : {"Atlas", "Ledger", "Scout"})
            service.agent(name, "nora");
        service.world.settings.add(
            {.id = service.id("nora"), .primaryAssistantId = service.agent("Atlas", "nora").assistant});
    }
    ~VynInfoPanelTest() override { show("Item {}"); }

    void open(Conversation* conversation = nullptr) {
        show("Item { id: root; width: 700; height: 640; required property ChatStore store;"
             "required property Conversation conversation; VynInfoPanel { store: root.store; conversation: "
             "root.conversation;"
             "Component.onCompleted: { Theme.reducedMotion = true; Qt.callLater(open) } } }",
             {{"store", QVariant::fromValue(&store)}, {"conversation", QVariant::fromValue(conversation)}});
    }
    std::shared_ptr<Conversation> chatWith(const QString& name) {
        const auto& chat = service.chats.direct(service.id("nora"), service.agent(name, "nora").id);
        await(store.inbox.load({}));
        const auto conversation = store.conversation(store.inbox.row(chat.id).value());
        await(store.loadDetails(conversation));
        return conversation;
    }
    void choose(const QString& name) {
        EVENTUALLY(named(name) && named(name)->isEnabled());
        picture();
        click(named(name));
    }
    QString main() { return *service.world.settings.find(service.id("nora"))->primaryAssistantId; }

    ChatStore& store = session().get<ChatStore>();
};

} // namespace

TEST_F(VynInfoPanelTest, MainAgentCanBeChangedByKeyboard) {
    open();
    choose("Atlas");
    choose("More actions");
    choose("Change Main Vyn");
    EVENTUALLY(named("Scout"));
    press(Qt::Key_Tab);
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), "Change Main Vyn");
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(named("Make Scout your Main Vyn?"));
    press(Qt::Key_Return);
    EVENTUALLY(main() == service.agent("Scout", "nora").assistant);
    EVENTUALLY(!named("Change Main Vyn") && named("More actions"));
}

TEST_F(VynInfoPanelTest, EscapeGoesBackOnePageAtATime) {
    open();
    choose("Ledger");
    choose("Profile");
    choose("Name");
    type("s");
    press(Qt::Key_Return);
    EVENTUALLY(named("Ledgers") && named("View Public Profile"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("View Public Profile") && named("More actions"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("More actions"));
}

TEST_F(VynInfoPanelTest, OffersToRetryAFailedLoad) {
    service.server.fault("GET", agentsRoute, {.kind = Fault::refused, .times = 1});
    open();
    EVENTUALLY(named("Retry"));
    EXPECT_FALSE(named("Back"));
    choose("Retry");
    EVENTUALLY(named("My Vyns"));
    EXPECT_FALSE(named("Retry"));
}

TEST_F(VynInfoPanelTest, CanBeClosedDuringALoad) {
    service.server.fault("GET", agentsRoute, {.kind = Fault::held});
    open();
    EVENTUALLY(named("Close"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Close"));
}

TEST_F(VynInfoPanelTest, KeepsThePageOpenAfterAFailure) {
    open();
    choose("Ledger");
    EVENTUALLY(named("Privacy and Permissions"));
    // The focus scrolls the row into view.
    named("Privacy and Permissions")->forceActiveFocus();
    choose("Privacy and Permissions");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Visibility"));
    service.server.fault("PATCH", agentsRoute + "/{agent}",
                         {.kind = Fault::refused, .status = 400, .times = 1});
    service.server.fault("GET", agentsRoute, {.kind = Fault::refused, .times = 1});
    press(Qt::Key_Space);
    choose("Anyone");
    EVENTUALLY(named("Agent Info"));
    choose("Retry");
    EVENTUALLY(named("Privacy and Permissions") && named("Visibility"));
    choose("Back");
    EVENTUALLY(named("More actions") && named("Profile"));
}

TEST_F(VynInfoPanelTest, ShowsOnlyTheAgentOfAChat) {
    const auto conversation = chatWith("Ledger");
    open(conversation.get());
    EVENTUALLY(named("Profile"));
    EXPECT_FALSE(named("Back"));
    choose("More actions");
    choose("Make Main Vyn");
    EVENTUALLY(named("Make Ledger your Main Vyn?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Make Ledger your Main Vyn?"));
    EXPECT_TRUE(named("Profile"));
}

TEST_F(VynInfoPanelTest, FiltersTheListAndKeepsTheSearch) {
    open();
    EVENTUALLY(named("Search"));
    click(named("Search"));
    type("LEDG");
    EVENTUALLY(!named("Atlas"));
    choose("Ledger");
    choose("Back");
    EVENTUALLY(named("Ledger") && !named("Atlas"));
    click(named("Search"));
    type("x");
    EVENTUALLY(named("No matches"));
}

TEST_F(VynInfoPanelTest, CanGoBackFromADeletedAgent) {
    open();
    choose("Atlas");
    choose("More actions");
    choose("Change Main Vyn");
    EVENTUALLY(named("Scout"));
    service.world.accounts.remove(service.agent("Atlas", "nora").id);
    choose("Scout");
    choose("Make Main Vyn");
    EVENTUALLY(named("Agent Info") && named("This Vyn is unavailable."));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Agent Info") && named("This Vyn is unavailable."));
    choose("Back");
    EVENTUALLY(named("My Vyns") && named("Scout") && !named("Atlas"));
}
