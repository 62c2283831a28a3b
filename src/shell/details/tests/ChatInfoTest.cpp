#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageActions.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QGuiApplication>
#include <algorithm>

using service::Fault;

namespace {

const QByteArray groupRoute = "/api/v1/conversations/{id}";

/// Shows Nora's chats like the main window, with the chat info beside them.
class ChatInfoTest : public ViewTest {
protected:
    ChatInfoTest() {
        // Without a message, the group would only be visible to Hana.
        nora.service.say(theirs, "hana", "Hello");
        store.attachWindow();
        EVENTUALLY(store.inbox.loaded);
        show(chatScreen(1300), {{"store", QVariant::fromValue(&store)}});
    }
    ~ChatInfoTest() override { show("Item {}"); }

    Conversation& open(const QString& chat) {
        store.select(*store.inbox.row(chat));
        EVENTUALLY(!store.active->historySync.initial() && store.active->membership.details.value());
        press(Qt::Key_I, Qt::ControlModifier);
        EVENTUALLY(named("Mute notifications"));
        return *store.active.value();
    }
    /// Waits until pages and sheets have slid in, and rows have been loaded.
    void choose(const QString& name) {
        EVENTUALLY(named(name) && named(name)->isEnabled());
        picture();
        click(named(name));
    }
    /// The switch in the row with this title.
    QQuickItem* switchOf(const QString& title) {
        auto* row = named(title);
        while (row && !row->property("control").isValid())
            row = row->parentItem();
        return row ? row->property("control").value<QQuickItem*>() : nullptr;
    }
    const service::Chat& record(const QString& id) { return *nora.service.world.chats.find(id); }
    QString role(const QString& name) {
        const auto* const member = record(own).member(nora.service.id(name));
        return member ? member->role : QString();
    }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString own = nora.service.group("Team", {"nora", "hana", "omar"});
    const QString theirs = nora.service.group("Club", {"hana", "nora"});
    ChatStore& store = nora.session().get<ChatStore>();
};

} // namespace

TEST_F(ChatInfoTest, ShowsOnlyAllowedActions) {
    const struct {
        QString chat;
        QStringList offered;
        QStringList missing;
    } cases[]{
        {own,
         {"Members", "Pinned messages", "Edit group", "Join requests", "Group permissions", "Disband group",
          "Report…", "Clear History…", "3 members"},
         {"View profile", "Send read receipts", "Block", "Leave group", "Share profile"}},
        {theirs,
         {"Members", "Edit group", "Leave group"},
         {"Join requests", "Group permissions", "Disband group"}},
        {hana,
         {"View profile", "Groups in common", "Send read receipts", "Block", "Report…", "Clear History…",
          "Share profile"},
         {"Members", "Pinned messages", "Edit group", "Leave group"}},
    };
    for (const auto& [chat, offered, missing] : cases) {
        open(chat);
        for (const auto& name : offered)
            EVENTUALLY(named(name)) << name.toStdString();
        for (const auto& name : missing)
            EXPECT_FALSE(named(name)) << name.toStdString();
    }
}

TEST_F(ChatInfoTest, ShowsTheNumberOfJoinRequests) {
    const auto ask = [&](const QString& name) {
        nora.service.world.joinRequests.add(
            {.id = service::newId(), .chat = own, .account = nora.service.id(name)});
    };
    ask("ines");
    ask("tomas");
    open(own);
    const auto said = [&] { return named("Join requests")->property("value").toString(); };
    EVENTUALLY(said() == "2");
    choose("Join requests");
    EVENTUALLY(named("Approve"));
    choose("Approve");
    EVENTUALLY(record(own).members.size() == 4);
    press(Qt::Key_Escape);
    EVENTUALLY(named("Edit group") && said() == "1");
    nora.service.groups.enter(record(own), nora.service.id("maya"), true);
    EVENTUALLY(said() == "2");
}

TEST_F(ChatInfoTest, UpdatesTheOpenListOfJoinRequests) {
    const QByteArray route = "/api/v1/conversations/{id}/join-requests";
    const auto loads = [&] { return nora.service.server.requests("GET", route).size(); };
    const auto ask = [&](const QString& name) {
        nora.service.groups.enter(record(own), nora.service.id(name), true);
    };
    const auto isShown = [&](const QString& name) {
        return bool(named(QRegularExpression(nora.service.person(name).name)));
    };
    open(own);
    choose("Join requests");
    EVENTUALLY(named("No pending requests"));

    // The second request is missing in the response that is still arriving.
    nora.service.server.fault("GET", route,
                              {.kind = Fault::dripped, .span = std::chrono::milliseconds(300), .times = 1});
    const auto before = loads();
    ask("ines");
    EVENTUALLY(loads() > before);
    ask("tomas");
    EVENTUALLY(isShown("ines") && isShown("tomas"));

    // Another admin decides.
    for (const auto& [id, request] : nora.service.world.joinRequests)
        if (request.account == nora.service.id("ines"))
            nora.service.groups.close(request, "rejected");
    EVENTUALLY(!isShown("ines") && isShown("tomas"));
}

TEST_F(ChatInfoTest, ExpandsALongAnnouncement) {
    const auto text = QStringLiteral("We meet in the yard. ").repeated(15) + "Plan: https://example.com/plan";
    nora.service.world.chats.edit(own).metadata["announcement_text"] = text;
    open(own);
    const auto isWhole = [&] { return named(text) && !named(text)->inherits("QQuickAbstractButton"); };
    EVENTUALLY(named(text));
    EXPECT_FALSE(isWhole());
    const auto height = named(text)->height();
    choose(text);
    EVENTUALLY(isWhole());
    EXPECT_GT(named(text)->height(), 2 * height);
}

TEST_F(ChatInfoTest, CopiesTheIdOfTheChat) {
    open(own);
    choose("More actions");
    choose("Copy Chat ID");
    EVENTUALLY(QGuiApplication::clipboard()->text() == own);
}

TEST_F(ChatInfoTest, ClosesWhenSharedMediaOpen) {
    open(own);
    choose("Shared media, files and links");
    EVENTUALLY(named("No photos") && !named("Mute notifications"));
}

TEST_F(ChatInfoTest, InvitesAndAddsPeople) {
    open(own);
    choose("Group QR Code");
    EVENTUALLY(named("Copy Link"));
    choose("Done");
    choose("Sent invitations");
    EVENTUALLY(named("No pending invitations"));
    press(Qt::Key_Escape);
    open(hana);
    choose("Create group");
    EVENTUALLY(named("This creates a separate group. Your direct chat stays private."));
}

TEST_F(ChatInfoTest, PromotesAndRemovesMembers) {
    open(own);
    choose("Members");
    choose("Manage Hana");
    choose("Make admin");
    EVENTUALLY(named("Make Hana an admin?"));
    EXPECT_EQ(role("hana"), "member");
    press(Qt::Key_Return);
    EVENTUALLY(role("hana") == "admin" && named("Admin"));

    choose("Manage Omar");
    choose("Remove from group");
    EVENTUALLY(named("Remove Omar from Team?"));
    choose("Remove");
    EVENTUALLY(role("omar").isEmpty() && !named("Omar") && named("Omar was removed from the group"));
    EXPECT_FALSE(named("Manage Nora"));

    // The first Escape returns to the main page of the pane.
    press(Qt::Key_Escape);
    EVENTUALLY(named("Edit group"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Chat info"));
}

TEST_F(ChatInfoTest, SwitchesShowTheServicesValues) {
    open(hana);
    const auto isOn = [&](const char* title) { return switchOf(title)->property("checked").toBool(); };
    for (const char* title : {"Pin chat", "Mute notifications"}) {
        nora.service.server.fault("PATCH", groupRoute + "/settings",
                                  {.kind = Fault::refused, .status = 500, .times = 1});
        click(switchOf(title));
        EVENTUALLY(named("Couldn’t complete the action"));
        EXPECT_FALSE(isOn(title));
        choose("OK");
        EVENTUALLY(!named("Couldn’t complete the action"));
    }
    click(switchOf("Mute notifications"));
    EVENTUALLY(isOn("Mute notifications") && named("Muted"));
    EVENTUALLY(isOn("Send read receipts") && switchOf("Send read receipts")->isEnabled());
    click(switchOf("Send read receipts"));
    EVENTUALLY(!isOn("Send read receipts"));
}

TEST_F(ChatInfoTest, StaysOpenWhenTheOtherPersonHasLeft) {
    auto& chat = open(hana);
    EVENTUALLY(named("Block"));
    const auto other = nora.service.id("hana");
    // After a first change, Qt updates the bindings in another order.
    nora.service.world.accounts.edit(other).bio = "New here";
    await(store.loadDetails(chat.shared_from_this()));
    std::erase_if(nora.service.world.chats.edit(hana).members,
                  [&](const service::Member& member) { return member.account == other; });
    await(store.loadDetails(chat.shared_from_this()));
    EVENTUALLY(!named("Block"));
    EXPECT_TRUE(named("Mute notifications"));
}

TEST_F(ChatInfoTest, EscapeClosesTheMentionsFirst) {
    open(own);
    click(named("Message Team"));
    type("@oma");
    EVENTUALLY(named("Omar, @omar"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Omar, @omar"));
    EXPECT_TRUE(named("Mute notifications"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Mute notifications"));
}

TEST_F(ChatInfoTest, ClearsTheHistoryAfterAConfirmation) {
    nora.service.say(hana, "hana", "Hello");
    auto& chat = open(hana);
    choose("Clear History…");
    EVENTUALLY(named("Clear your history with Hana?"));
    EXPECT_EQ(chat.history.rows().size(), 1u);
    choose("Clear History");
    EVENTUALLY(chat.history.rows().empty() && !named("Chat info"));
}

TEST_F(ChatInfoTest, BlocksAndUnblocksPeople) {
    open(hana);
    choose("Block");
    EVENTUALLY(named("Block Hana?"));
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(!named("Chat info"));
    press(Qt::Key_I, Qt::ControlModifier);
    choose("Unblock");
    EVENTUALLY(named("Unblock Hana?"));
    press(Qt::Key_Return);
    EVENTUALLY(!named("Chat info"));
    press(Qt::Key_I, Qt::ControlModifier);
    EVENTUALLY(named("Block"));
}

TEST_F(ChatInfoTest, DisbandsAndLeavesGroups) {
    open(own);
    choose("Disband group");
    EVENTUALLY(named("Disband this group?"));
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(!store.active && !store.inbox.row(own));
    open(theirs);
    choose("Leave group");
    EVENTUALLY(named("Leave this group?"));
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(!store.inbox.row(theirs));
    EXPECT_FALSE(record(theirs).member(nora.service.id("nora")));
}

TEST_F(ChatInfoTest, LeavingNeverDisbandsTheGroup) {
    auto& conversation = open(theirs);
    choose("Leave group");
    EVENTUALLY(named("Leave this group?"));
    nora.service.world.chats.edit(theirs).metadata["owner_id"] = nora.service.id("nora");
    await(store.loadDetails(conversation.shared_from_this()));
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(named("Couldn’t complete the action"));
    EXPECT_TRUE(nora.service.world.chats.find(theirs));
}

TEST_F(ChatInfoTest, AnAgentsChatOpensItsPanelAndShowsItsNewName) {
    const auto agent = nora.service.agent("Atlas", "nora").id;
    const auto chat = nora.service.direct("nora", "atlas");
    await(store.inbox.load({}));
    auto& conversation = open(chat);
    EVENTUALLY(named("@atlas"));
    nora.service.world.accounts.edit(agent).username = "atlas.travel";
    await(store.loadDetails(conversation.shared_from_this()));
    EVENTUALLY(named("@atlas.travel"));
    choose("Agent Info");
    EVENTUALLY(named("Profile"));
}
