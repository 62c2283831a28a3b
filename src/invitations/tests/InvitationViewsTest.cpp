#include "ChatDestination.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "InvitationCardModel.h"
#include "Invitations.h"
#include "RecordedAnnouncements.h"
#include "SentInvitations.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QGuiApplication>
#include <algorithm>

using namespace std::chrono_literals;
using service::Fault;

namespace {

const QByteArray invitationRoute = "/api/v1/conversations/invitations/{invitation}";

void populate(Service& service) {
    for (const auto* name : {"hana", "omar"})
        service.contacts.connect(service.id("nora"), service.id(name));
}

struct Home {
    Home() {
        // None of these chats has any messages yet.
        nora.service.say(own, "nora", "Hello");
        await(store.inbox.load({}));
    }

    SignedInUser nora{"nora", populate};
    const QString own = nora.service.group("Team", {"nora", "hana"});
    const QString theirs = nora.service.group("Club", {"ines", "hana"});
    const QString direct = nora.service.direct("nora", "hana");
    ChatStore& store = nora.session().get<ChatStore>();
};

/// Shows the sheets over an empty window.
class InvitationViewsTest : protected Home, public ViewTest {
protected:
    ~InvitationViewsTest() override { show("Item {}"); }

    void open(const QString& sheet, const QString& conversation = {}, int height = 700) {
        if (!conversation.isEmpty()) {
            held = store.conversation(*store.inbox.row(conversation));
            await(store.loadDetails(held));
        }
        auto* const page =
            show(QStringLiteral(R"(
            Rectangle {
                id: window
                required property ChatStore store
                property Conversation conversation
                width: 700
                height: %2
                color: Theme.content
                Component.onCompleted: Theme.reducedMotion = true
                function begin() { sheet.createObject(window).open() }
                Component { id: sheet; %1 }
            })")
                     .arg(sheet)
                     .arg(height),
                 {{"store", QVariant::fromValue(&store)}, {"conversation", QVariant::fromValue(held.get())}});
        QMetaObject::invokeMethod(page, "begin");
        picture();
    }
    void choose(const QString& name) {
        ASSERT_TRUE(waitUntil([&] { return named(name) && named(name)->isEnabled(); })) << name.toStdString();
        picture();
        click(named(name));
    }
    bool isMember(const QString& chat, const char* name) {
        return nora.service.world.chats.find(chat)->member(nora.service.id(name));
    }
    const service::Chat* group(const QString& title) {
        for (const auto& [id, chat] : nora.service.world.chats)
            if (chat.isGroup() && chat.title == title)
                return &chat;
        return nullptr;
    }

    std::shared_ptr<Conversation> held;
};

} // namespace

TEST_F(InvitationViewsTest, OpensADirectChatForOnePersonAndAGroupForMore) {
    open("ChatPeople { store: window.store }");
    choose("Hana");
    EXPECT_FALSE(named("Group name (optional)"));
    choose("Omar");
    choose("Group name (optional)");
    type(" Crew ");
    choose("Create");
    EVENTUALLY(group("Crew") && store.active.value() && store.active->id() == group("Crew")->id);
    EVENTUALLY(!named("New chat"));

    open("ChatPeople { store: window.store }");
    type("han");
    EVENTUALLY(!named("Omar"));
    choose("Hana");
    picture();
    EXPECT_FALSE(named("Omar")) << "the search text is kept";
    press(Qt::Key_Return);
    EVENTUALLY(store.active->id() == direct);
    // Let the running search finish.
    await(store.inbox.load({}));
}

TEST_F(InvitationViewsTest, ShowsTheContactsTogetherWithTheAgents) {
    nora.service.agent("Scout", "nora");
    nora.service.server.fault("GET", "/api/v1/users/me/agents", {.kind = Fault::delayed, .span = 500ms});
    open("ChatPeople { store: window.store }");
    EVENTUALLY(named("Hana"));
    EXPECT_TRUE(named("Scout"));
}

TEST_F(InvitationViewsTest, CanRetryAnUnconfirmedGroup) {
    nora.service.server.fault("POST", "/api/v1/conversations",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    open("ChatPeople { store: window.store }");
    choose("Hana");
    choose("Omar");
    choose("Create");
    EVENTUALLY(named("Group creation unconfirmed"));
    EXPECT_FALSE(named("Create")->isEnabled());
    choose("Remove Omar");
    EVENTUALLY(named("Create")->isEnabled());
    choose("Retry");
    EVENTUALLY(!named("New chat") && group("Hana, Omar"));
}

TEST_F(InvitationViewsTest, PeopleAreAddedToAGroup) {
    nora.service.person("ines");
    open("ChatPeople { store: window.store; existing: window.conversation }", own);
    EVENTUALLY(named("Omar"));
    EXPECT_FALSE(named("Hana"));
    choose("Omar");
    choose("Done");
    EVENTUALLY(!named("Add members") && isMember(own, "omar"));
    EXPECT_EQ(held->get<SentInvitations>().count, 0);
}

TEST_F(InvitationViewsTest, AddsPeopleOnlyOnceIfTheResponseIsLost) {
    // Paul is no longer a contact when he is added, so the service only invites him.
    nora.service.contacts.connect(nora.service.id("nora"), nora.service.id("paul"));
    open("ChatPeople { store: window.store; existing: window.conversation }", own);
    choose("Omar");
    choose("Paul");
    nora.service.contacts.disconnect(nora.service.id("nora"), nora.service.id("paul"));
    nora.service.server.fault("POST", "/api/v1/conversations/{id}/members",
                              {.kind = Fault::handledThenCut, .times = 1});
    choose("Done");
    EVENTUALLY(!named("Add members"));
    EXPECT_TRUE(isMember(own, "omar"));
    EXPECT_EQ(held->get<SentInvitations>().count, 1);
    EXPECT_EQ(nora.service.world.groupInvitations.size(), 1u);
}

TEST_F(InvitationViewsTest, AddingPeopleToADirectChatCreatesAGroup) {
    open("ChatPeople { store: window.store; existing: window.conversation }", direct);
    EVENTUALLY(named("This creates a separate group. Your direct chat stays private."));
    choose("Omar");
    choose("Done");
    EVENTUALLY(group("Hana, Omar"));
    EXPECT_EQ(nora.service.world.chats.find(direct)->members.size(), 2u);
}

TEST_F(InvitationViewsTest, ReceivedInvitationsAreAnswered) {
    const auto invite = [&](const QString& chat) {
        nora.service.groups.invite(*nora.service.world.chats.find(chat), nora.service.id("nora"),
                                   nora.service.id("ines"));
    };
    invite(theirs);
    invite(nora.service.group("Choir", {"ines", "hana"}));
    open("ReceivedInvitations { store: window.store }");
    EVENTUALLY(named("Club") && named("Choir"));
    // The response is lost, but Nora has joined.
    nora.service.server.fault("POST", invitationRoute + "/accept", {.kind = Fault::handledThenCut});
    choose("Join");
    // The main window resets the place once it shows the group.
    auto& destination = store.session.get<ChatDestination>();
    EVENTUALLY(destination.place.value());
    destination.place = std::nullopt;
    EVENTUALLY(named("Joined group") && (isMember(theirs, "nora") || isMember(group("Choir")->id, "nora")));
    nora.service.server.fault("POST", invitationRoute + "/decline", {.kind = Fault::handledThenCut});
    choose("Decline");
    EVENTUALLY(!named("Decline"));
    EXPECT_TRUE(named("Joined group") == nullptr && named("Retry") == nullptr);
}

TEST_F(InvitationViewsTest, CanAcceptAnInvitationWithoutAChatId) {
    auto& service = nora.service;
    service.groups.invite(*service.world.chats.find(theirs), service.id("nora"), service.id("ines"));
    auto& invitations = store.session.get<Invitations>();
    auto invitation = await(invitations.load(QUuid(service.world.groupInvitations.begin()->first)));
    invitation.conversationId = std::nullopt;
    await(invitations.answer(invitation, ChatInvitation::Action::join));
    EXPECT_TRUE(isMember(theirs, "nora"));
}

TEST_F(InvitationViewsTest, UpdatesACardWhenItsInvitationChanges) {
    auto& service = nora.service;
    service.groups.invite(*service.world.chats.find(own), service.id("ines"), service.id("nora"));
    const auto id = service.world.groupInvitations.begin()->first;
    held = store.conversation(*store.inbox.row(own));
    show(QStringLiteral("Item { required property Conversation chat; width: 400; height: 300;"
                        "InvitationCard { conversation: chat; invitation: '%1' } }")
             .arg(id),
         {{"chat", QVariant::fromValue(held.get())}});
    EVENTUALLY(named("Invitation sent · 2 members"));
    service.server.fault("DELETE", invitationRoute, {.kind = Fault::refused, .status = 500, .times = 1});
    choose("Withdraw");
    EVENTUALLY(named("Couldn’t update invitation. Try again."));
    choose("Withdraw");
    EVENTUALLY(named("Invitation unavailable · 2 members") && !named("Withdraw"));
}

TEST_F(InvitationViewsTest, ACardLoadsItsInvitationOnceForSeveralEvents) {
    auto& service = nora.service;
    const auto invite = [&](const QString& group) {
        service.groups.invite(*service.world.chats.find(group), service.id("nora"), service.id("ines"));
        const auto found = std::ranges::find_if(service.world.groupInvitations, [&](const auto& invitation) {
            return invitation.second.chat == group;
        });
        return found->first;
    };
    held = store.conversation(*store.inbox.row(own));
    InvitationCardModel card;
    card.conversation = held.get();
    card.invitation = invite(theirs);
    service.server.fault("GET", invitationRoute, {.kind = Fault::delayed, .span = 200ms});
    card.componentComplete();
    auto& revision = store.session.get<Invitations>().revision;
    EVENTUALLY((revision = revision + 1, card.title == "Club"));
    EXPECT_LE(service.server.requests("GET", invitationRoute).size(), 2u);

    // A card that is reused for another invitation doesn't wait for the previous one.
    service.server.fault("GET", invitationRoute, {.kind = Fault::held, .times = 1});
    revision = revision + 1;
    const auto asked = service.server.requests("GET", invitationRoute).size();
    EVENTUALLY(service.server.requests("GET", invitationRoute).size() > asked);
    card.invitation = invite(service.group("Choir", {"ines", "hana"}));
    EVENTUALLY(card.title == "Choir");
    service.server.removeFault("GET", invitationRoute);
}

TEST_F(InvitationViewsTest, AdminsCanReplaceTheLinkOfAGroup) {
    open("InviteWindow { store: window.store; conversation: window.conversation }", own);
    EVENTUALLY(named("Copy Link"));
    const auto code = [&] { return nora.service.world.groupLinks.find(own)->code; };
    const auto before = code();
    choose("Copy Link");
    EVENTUALLY(named("Copied"));
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "https://" + Hosts::current().web + "/join/" + before);
    choose("Replace Link…");
    EVENTUALLY(named("The current link and QR code will stop working."));
    choose("Replace Link");
    EVENTUALLY(code() != before && named(Hosts::current().web + "/join/" + code()));

    nora.service.world.chats.edit(own).metadata["join_policy"] = "invite_disabled";
    open("InviteWindow { store: window.store; conversation: window.conversation }", own);
    EVENTUALLY(named("Invitation links are off for this group."));
    EXPECT_FALSE(named("Replace Link…"));
}

/// The buttons and the error messages have to be visible, too.
TEST_F(InvitationViewsTest, SheetsFitIntoTheLowestWindow) {
    constexpr int lowest = 550;
    const auto isInSight = [&](const QString& name) {
        const auto* const item = named(name);
        return item && item->mapToScene({0, item->height()}).y() < lowest - 32;
    };
    nora.service.server.fault("PATCH", "/api/v1/conversations/{id}", {.kind = Fault::refused});
    open("EditGroup { conversation: window.conversation }", own, lowest);
    type("Crew");
    press(Qt::Key_Return);
    EVENTUALLY(isInSight("Broken for a test."));
    EXPECT_TRUE(isInSight("Save"));

    // There is no portal for choosing a file here.
    open("InviteWindow { store: window.store; conversation: window.conversation }", own, lowest);
    choose("Save QR Code…");
    EVENTUALLY(isInSight("Your system can’t show this dialog. Install the packages xdg-desktop-portal and "
                         "xdg-desktop-portal-gtk, and try again."));
    EXPECT_TRUE(isInSight("Done"));
}

TEST_F(InvitationViewsTest, CreatesAPersonalInvitationOnlyOnRequest) {
    open("InviteWindow { store: window.store }");
    choose("Create Invitation");
    EVENTUALLY(named("Copy Link"));
    EXPECT_EQ(nora.service.world.invitations.size(), 1u);
    open("InviteWindow { store: window.store }");
    EVENTUALLY(named("Copy Link"));
    ASSERT_EQ(nora.service.world.invitations.size(), 1u);

    auto& invitations = nora.service.world.invitations;
    invitations.edit(invitations.begin()->first).expires = "9999-12-31T23:59:59Z";
    open("InviteWindow { store: window.store }");
    EVENTUALLY(named("Copy Link"));
    picture();
    EXPECT_TRUE(named("Copy Link"));
}

TEST_F(InvitationViewsTest, AnnouncesTheTextsOfTheSheet) {
    const RecordedAnnouncements announced;
    const auto hears = [](const QStringList& heard, const QString& words) {
        return std::ranges::any_of(heard, [&](const QString& text) { return text.startsWith(words); });
    };
    open("InviteWindow { store: window.store }");
    EVENTUALLY(hears(announced.reached, "Invite Friends"));
    EVENTUALLY(hears(announced.words, "Create a single-use link"));
    choose("Create Invitation");
    EVENTUALLY(hears(announced.words, "Expires "));

    nora.service.world.chats.edit(own).metadata["join_policy"] = "invite_disabled";
    open("InviteWindow { store: window.store; conversation: window.conversation }", own);
    EVENTUALLY(hears(announced.words, "Invitation links are off for this group."));
}

TEST_F(InvitationViewsTest, JoinsAGroupByItsLink) {
    nora.service.world.groupLinks.add({.id = theirs, .code = "7"});
    nora.service.world.chats.edit(theirs).metadata["join_policy"] = "open_qr";
    open("InvitationSheet { store: window.store }");
    QGuiApplication::clipboard()->setText("no link");
    choose("Paste");
    EVENTUALLY(named("Choose one contact or group QR code."));
    QGuiApplication::clipboard()->setText(" vynos://join/7\n");
    nora.service.server.fault("GET", "/api/v1/conversations/join/{code}/preview",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    choose("Paste");
    EVENTUALLY(named("Couldn’t open this invitation."));
    EXPECT_FALSE(named("Join Group"));
    choose("Retry");
    EVENTUALLY(named("Club") && named("2 members"));
    nora.service.server.fault("POST", "/api/v1/conversations/join/{code}",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    choose("Join Group");
    EVENTUALLY(named("Check your chats and contacts before retrying."));
    EVENTUALLY(named("Join Group")->isEnabled());
    press(Qt::Key_Return);
    EVENTUALLY(isMember(theirs, "nora") && !named("Join Group"));
}

TEST_F(InvitationViewsTest, OffersToOpenAGroupThatTheUserIsAlreadyIn) {
    nora.service.world.groupLinks.add({.id = own, .code = "7"});
    nora.service.world.chats.edit(own).metadata["join_policy"] = "approval_required";
    open("InvitationSheet { store: window.store; link: 'vynos://join/7' }");
    choose("Open Chat");
    const auto& destination = nora.session().get<ChatDestination>();
    EVENTUALLY(destination.place.value() && destination.place.value()->conversation == own);
    EXPECT_TRUE(nora.service.server.requests("POST", "/api/v1/conversations/join/{code}").empty());
}
