#include "ChatDestination.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QQmlExpression>

using namespace Qt::StringLiterals;

namespace {

/// A base class, so that it is deleted after the view.
struct Home {
    explicit Home(void (*populate)(Service&))
        : elis("elis", populate) {}
    SignedInUser elis;
};

class MainWindowTest : protected Home, public ViewTest {
protected:
    explicit MainWindowTest(void (*populate)(Service&) = service::populate)
        : Home(populate) {
        showFile(
            QUrl("qrc:/qt/qml/Vyn/RootView.qml"),
            {{"model", QVariant::fromValue(&elis.app)}, {"focus", true}, {"width", 1040}, {"height", 720}});
    }
    QString chat() {
        const auto* const open = elis.app.session().get<ChatStore>().active.value();
        return open ? open->chat.value().name() : QString();
    }
};

class FirstStartTest : public MainWindowTest {
protected:
    FirstStartTest()
        : MainWindowTest([](Service&) {}) {}
};

} // namespace

TEST_F(MainWindowTest, SwitchesBetweenChats) {
    const QRegularExpression atlas("^Atlas, ");
    EVENTUALLY(named(atlas));
    click(named(atlas));
    EVENTUALLY(chat() == "Atlas");
    press(Qt::Key_Down, Qt::AltModifier);
    EVENTUALLY(chat() == "Maya Lindqvist");
    press(Qt::Key_BracketLeft, Qt::ControlModifier);
    EVENTUALLY(chat() == "Atlas");
    press(Qt::Key_BracketRight, Qt::ControlModifier);
    EVENTUALLY(chat() == "Maya Lindqvist");
    // The composer of the open chat has the focus.
    EVENTUALLY(focusName() == "Message Maya Lindqvist");
}

TEST_F(MainWindowTest, OpensChatsByKeyboard) {
    const QRegularExpression atlas("^Atlas, ");
    EVENTUALLY(named(atlas));
    click(named(atlas));
    EVENTUALLY(focusName() == "Message Atlas");
    EVENTUALLY((press(Qt::Key_Backtab), focusName() == "Chats"));
    press(Qt::Key_Up);
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    EVENTUALLY(chat() == "Maya Lindqvist");
    EXPECT_EQ(focusName(), "Chats");
    press(Qt::Key_Return);
    EXPECT_EQ(focusName(), "Message Maya Lindqvist");
}

TEST_F(MainWindowTest, SomethingAlwaysHasTheFocus) {
    const QRegularExpression first("^Launch week, ");
    EVENTUALLY(named(first));
    // The focus is already there before a chat has been opened.
    EVENTUALLY(focusName() == "New chat" || focusName() == "Chats");
    EVENTUALLY((press(Qt::Key_Backtab), focusName() == "Contacts"));
    press(Qt::Key_Space);
    EVENTUALLY(focusName() == "All contacts" && focused()->property("reached") == 0);
    EVENTUALLY((press(Qt::Key_Backtab), focusName() == "Chats"));
    press(Qt::Key_Space);
    EVENTUALLY(named(first) && named(first)->property("reached").toBool());
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Message Launch week");
    // From a chat to the list, and from one list to another
    press(Qt::Key_Escape);
    EVENTUALLY(focusName() == "Chats" && named(first)->property("reached").toBool());
    press(Qt::Key_2, Qt::ControlModifier);
    EVENTUALLY(focusName() == "All contacts" && focused()->property("reached") == 0);
    press(Qt::Key_Down);
    EVENTUALLY(focused()->property("reached") == 1);
    press(Qt::Key_1, Qt::ControlModifier);
    EVENTUALLY(focusName() == "Chats" && named(first)->property("reached").toBool());
}

TEST_F(MainWindowTest, ChoosesAnAccountFromItsMenu) {
    click(named("Account"));
    EVENTUALLY(named("Accounts"));
    click(named("Accounts"));
    EVENTUALLY(named("Add another account"));
    // The keyboard continues from the entry that was clicked.
    press(Qt::Key_Left);
    EVENTUALLY(!named("Add another account"));
    EVENTUALLY((press(Qt::Key_Down), focusName() == "Accounts"));
    press(Qt::Key_Right);
    EVENTUALLY(focusName() == "Elis Moreau");
    press(Qt::Key_Left);
    EVENTUALLY(focusName() == "Accounts");
    click(named("Accounts"));
    EVENTUALLY(named("Add another account"));
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "Elis Moreau");
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "Add another account");
    press(Qt::Key_Home);
    EXPECT_EQ(focusName(), "Elis Moreau");
    press(Qt::Key_End);
    EXPECT_EQ(focusName(), "Add another account");
    press(Qt::Key_Return);
    EVENTUALLY(named("Scan to log in"));
}

TEST_F(MainWindowTest, ReachesTheAccountsByKeyboard) {
    named("Account")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(named("Accounts"));
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    press(Qt::Key_Right);
    EVENTUALLY(focusName() == "Elis Moreau");
    press(Qt::Key_Left);
    EVENTUALLY(focusName() == "Accounts");
    press(Qt::Key_Escape);
    EVENTUALLY(focusName() == "Account");
}

TEST_F(MainWindowTest, ClosingTheNotificationsRestoresTheFocus) {
    auto* const bell = named("Notifications");
    auto* const chats = named("Chats");
    for (auto* const place : {bell, chats}) {
        place->forceActiveFocus(Qt::TabFocusReason);
        auto* const before = focused();
        clickOnce(bell);
        EVENTUALLY(named("Mentions") && focused() != before);
        press(Qt::Key_Escape);
        EVENTUALLY(!named("Mentions") && focused() == before);
    }
}

/// The panel closes immediately then.
TEST_F(MainWindowTest, OpensRequestsFromTheNotificationsWithoutAnimations) {
    auto* const bell = named("Notifications");
    QQmlExpression(qmlContext(bell), bell, "Theme.reducedMotion = true").evaluate();
    click(bell);
    const QRegularExpression requests("^Contact requests");
    EVENTUALLY(named(requests));
    picture();
    click(named(requests));
    EVENTUALLY(elis.app.session().get<ChatStore>().showingContacts);
}

TEST_F(MainWindowTest, OpensJoinRequestsFromTheirNotification) {
    auto& service = elis.service;
    const auto group = service.group("Run club", {"elis", "maya"});
    const auto ask = [&](const QString& name) {
        service.groups.enter(*service.world.chats.find(group), service.id(name), true);
    };
    const auto open = [&](const QString& name) {
        click(named("Notifications"));
        EVENTUALLY(named(service.person(name).name));
        click(named(service.person(name).name));
        EVENTUALLY(named("Approve") && named("Join requests"));
    };
    ask("paul");
    EVENTUALLY(named("Notifications"));
    open("paul");
    EXPECT_EQ(chat(), "Run club");
    // The requests also open if the chat is already shown.
    press(Qt::Key_I, Qt::ControlModifier);
    EVENTUALLY(!named("Approve"));
    ask("nora");
    open("nora");
}

TEST_F(MainWindowTest, ShowsErrorsAboutAnAccount) {
    // For example, if the data of the previous account couldn't be deleted.
    Q_EMIT elis.app.sessionEnded();
    elis.app.accountError = "It broke";
    EVENTUALLY(named("It broke"));
    press(Qt::Key_Return);
    EVENTUALLY(!named("It broke"));
    EXPECT_EQ(elis.app.accountError.value(), "");
}

TEST_F(MainWindowTest, ShowsContactsBesideTheChats) {
    const QRegularExpression atlas("^Atlas, ");
    EVENTUALLY(named(atlas));
    click(named(atlas));
    EVENTUALLY(chat() == "Atlas");
    press(Qt::Key_2, Qt::ControlModifier);
    EVENTUALLY(named("Add contact") && !named("Message Atlas"));
    click(named("Add contact"));
    EVENTUALLY(focusName() == "Find by name or username");
    type("hana");
    EVENTUALLY(named("Hana Kato"));
    picture();
    click(named("Hana Kato"));
    EVENTUALLY(named("Message"));
    click(named("Message"));
    // Her chat replaces the contacts.
    EVENTUALLY(chat() == "Hana Kato" && named("Message Hana Kato"));
    press(Qt::Key_BracketLeft, Qt::ControlModifier);
    EVENTUALLY(chat() == "Atlas");
    EXPECT_TRUE(elis.app.session().get<ChatStore>().showingContacts);
}

TEST_F(MainWindowTest, LateResponsesDoNotReplaceTheView) {
    const QByteArray route = "/api/v1/conversations/direct";
    auto& server = elis.service.server;
    const auto& inbox = elis.app.session().get<Inbox>();
    EVENTUALLY(inbox.loaded.value());
    press(Qt::Key_2, Qt::ControlModifier);
    const auto ask = [&](const QString& person) {
        EVENTUALLY(named(person));
        clickOnce(named(person));
        EVENTUALLY(named("Message"));
        server.fault("POST", route, {.kind = service::Fault::held});
        clickOnce(named("Message"));
        EVENTUALLY(named("Message")->property("busy").toBool());
    };
    const auto isKnown = [&](const QString& name) {
        return std::ranges::any_of(inbox.chats.value(),
                                   [&](const Chat& chat) { return chat.name() == name; });
    };
    ask("Ada Almeida");
    clickOnce(named("Search contacts"));
    type("al");
    server.removeFault("POST", route);
    EVENTUALLY(isKnown("Ada Almeida"));
    EXPECT_EQ(chat(), "");
    EXPECT_EQ(focusName(), "Search contacts");

    // Asking for another person replaces the request. Clicking again for the same person doesn't.
    ask("Alma Bianchi");
    ask("Alba Bauer");
    clickOnce(named("Message"));
    server.removeFault("POST", route);
    EVENTUALLY(chat() == "Alba Bauer" && focusName() == "Message Alba Bauer");
}

TEST_F(MainWindowTest, ARequestedChatClosesTheNewChatSheet) {
    const QRegularExpression atlas("^Atlas, ");
    EVENTUALLY(named(atlas));
    press(Qt::Key_N, Qt::ControlModifier);
    EVENTUALLY(named("New chat"));
    const auto& session = elis.app.session();
    session.get<ChatDestination>().open(session.get<Inbox>().chats.value().back().conversationId);
    EVENTUALLY(chat() != "" && !named("New chat"));
}

TEST_F(FirstStartTest, ShowsAPlaceholderWithoutChats) {
    EVENTUALLY(elis.app.session().get<Inbox>().loaded.value());
    EXPECT_TRUE(named("Chats"));
    EXPECT_EQ(chat(), "");
    EXPECT_TRUE(named("New chat"));
}
