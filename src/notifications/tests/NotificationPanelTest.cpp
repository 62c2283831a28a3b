#include "AgentActs.h"
#include "ChatDestination.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "ContactsStore.h"
#include "Inbox.h"
#include "NotificationInbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

using service::Fault;

namespace {

/// The first base class of the test, so that it is deleted after the view that uses it.
struct Home {
    Home() {
        notify({.source = "delivery",
                .title = "No\nreply",
                .created = nora.service.world.stamp(-1min),
                .chat = club});
        notify({.source = "activity", .title = "Invoices filed", .body = "Three of them"});
        nora.service.chats.post(*nora.service.world.chats.find(club),
                                {.author = nora.service.id("hana"),
                                 .content = service::textContent("Nora?"),
                                 .mentions = {nora.service.id("nora")}});
        auto& post = nora.service.world.posts.add({.id = service::newId(),
                                                   .author = nora.service.id("nora"),
                                                   .created = nora.service.world.stamp()});
        post.comments = {{service::newId(), nora.service.id("hana"), "Lovely mugs"}};
        notify({.source = "interaction",
                .actor = nora.service.id("omar"),
                .interaction = "post_comment",
                .post = post.id,
                .comment = post.comments[0].id});
        nora.service.contacts.ask(nora.service.id("paul"), nora.service.id("nora"));
        await(store.inbox.load({}));
        await(directory->refreshCount());
        await(inbox.load({}));
    }
    void notify(service::Notice notice) {
        notice.account = nora.service.id("nora");
        notice.subject = service::newId();
        nora.service.notices.add(std::move(notice));
    }

    SignedInUser nora;
    const QString club = nora.service.group("Book club", {"nora", "hana"});
    ChatStore& store = nora.session().get<ChatStore>();
    NotificationInbox& inbox = nora.session().get<NotificationInbox>();
    std::shared_ptr<ContactsStore> directory = makeSharedDeletedLater<ContactsStore>(nora.session());
};

class NotificationPanelTest : protected Home, public ViewTest {
protected:
    NotificationPanelTest() {
        show(R"(Item {
                    id: place
                    required property ChatStore store
                    required property ContactsStore directory
                    required property NotificationInbox inbox
                    width: 500
                    height: 500
                    NotificationPanel {
                        id: panel
                        store: place.store
                        directory: place.directory
                        inbox: place.inbox
                    }
                    Clickable {
                        id: bell
                        width: 44
                        height: 44
                        text: "Bell"
                        onClicked: panel.openBeside(bell)
                    }
                })",
             {{"store", QVariant::fromValue(&store)},
              {"directory", QVariant::fromValue(directory.get())},
              {"inbox", QVariant::fromValue(&inbox)}});
        click(named("Bell"));
        EVENTUALLY(named("Notification actions"));
    }
};

} // namespace

TEST_F(NotificationPanelTest, OpensTheChatOfANotice) {
    const auto& place = nora.session().get<ChatDestination>().place;
    EVENTUALLY(named("Invoices filed"));
    click(named("Invoices filed"));
    EXPECT_FALSE(place.value());
    EVENTUALLY(named("No reply"));
    click(named("No reply"));
    EXPECT_EQ(place.value(), (ChatDestination::Place{.conversation = club}));
    EVENTUALLY(!named("Notification actions"));
    EVENTUALLY(inbox.unread == 2);
}

TEST_F(NotificationPanelTest, ShowsApprovalsFromChatsOfOtherPeople) {
    const auto& atlas = nora.service.agent("Atlas", "nora");
    const auto& chat = *nora.service.world.chats.find(nora.service.direct("hana", "atlas"));
    nora.service.agents.ask(chat, {.author = atlas.id,
                                   .content = service::approval(atlas, "Shall I book it?", "Two seats"),
                                   .role = "assistant"});
    EVENTUALLY(named("Atlas"));
    click(named("Atlas"));
    EVENTUALLY(named("Approvals") && named("Atlas") && !named("Invoices filed"));
}

TEST_F(NotificationPanelTest, OpensAChatAtItsMentions) {
    click(named("Mentions"));
    EVENTUALLY(named("Book club"));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    click(named("Book club"));
    EVENTUALLY(named("Retry"));
    click(named("Retry"));
    EVENTUALLY(!named("Retry") && named("Book club"));
    click(named("Book club"));
    EVENTUALLY(!named("Mentions"));
    ASSERT_TRUE(store.active.value());
    EXPECT_EQ(store.active->get<ChatJumps>().mentionTrail.value().targets.size(), 1);
}

TEST_F(NotificationPanelTest, ShowsNoErrorOfAnEarlierList) {
    const QByteArray route = "/api/v1/conversations/inbox";
    nora.service.server.fault("GET", route, {.kind = Fault::refused, .status = 503});
    click(named("Mentions"));
    EVENTUALLY(named("Retry"));
    nora.service.server.fault("GET", route, {.kind = Fault::held});
    click(named("Recent"));
    EVENTUALLY(!named("Retry"));
    click(named("Mentions"));
    EXPECT_FALSE(named("Retry"));
    nora.service.server.removeFault("GET", route);
    EVENTUALLY(named("Book club"));
}

TEST_F(NotificationPanelTest, ListsCanBeClosedWhileTheyReload) {
    const QByteArray route = "/api/v1/conversations/inbox";
    const auto before = nora.service.server.requests("GET", route).size();
    nora.service.server.fault("GET", route, {.kind = Fault::held, .times = 1});
    click(named("Mentions"));
    EVENTUALLY(nora.service.server.requests("GET", route).size() > before);
    // After this, the mentions have to be loaded once more.
    await(store.inbox.load({}));
    click(named("Recent"));
    EVENTUALLY(named("Invoices filed") && !named("Book club"));
    // Runs any task that the closed list has started.
    await(store.inbox.load({}));
}

TEST_F(NotificationPanelTest, ANoticeKeepsTheFocusWhenAnotherArrives) {
    EVENTUALLY(named("No reply"));
    press(Qt::Key_Tab);
    press(Qt::Key_End);
    notify({.source = "activity", .title = "Just now"});
    await(inbox.load({}));
    EVENTUALLY(named("Just now"));
    press(Qt::Key_Return);
    EXPECT_TRUE(nora.session().get<ChatDestination>().place.value());
}

TEST_F(NotificationPanelTest, DownAndTabMoveTheFocusDownwards) {
    EVENTUALLY(named("No reply") && named("Contact requests"));
    for (const int key : {Qt::Key_Down, Qt::Key_Tab}) {
        press(key);
        EXPECT_EQ(focusName().toStdString(), "Contact requests");
        press(key);
        EXPECT_EQ(focusName().toStdString(), "Recent");
        press(Qt::Key_Backtab);
        EXPECT_EQ(focusName().toStdString(), "Contact requests");
        press(Qt::Key_Backtab);
        EXPECT_EQ(focusName().toStdString(), "Notifications");
    }
}

TEST_F(NotificationPanelTest, ClearsNoticesOnlyAfterConfirmation) {
    const auto ask = [&] {
        click(named("Notification actions"));
        EVENTUALLY(named("Clear All…"));
        click(named("Clear All…"));
        EVENTUALLY(named("Clear All"));
    };
    ask();
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Clear All"));
    EXPECT_GT(inbox.count, 0);
    ask();
    click(named("Clear All"));
    EVENTUALLY(inbox.count == 0 && !inbox.updating);
    EXPECT_TRUE(named("Contact requests"));
}

TEST_F(NotificationPanelTest, ShowsAPostAboveTheLists) {
    EVENTUALLY(named("Omar"));
    click(named("Omar"));
    EVENTUALLY(named("Lovely mugs"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Back") && named("Notification actions"));
}
