#include "ChatChanges.h"

#include "ChatStore.h"
#include "GroupExit.h"
#include "Inbox.h"
#include "Membership.h"
#include "NetworkError.h"
#include "PhotoEncoding.h"
#include "SignedInUser.h"

using service::Fault;

namespace {

const QByteArray chatRoute = "/api/v1/conversations/{id}";

/// Nora owns a group with Hana and Omar.
class ChatChangesTest : public testing::Test {
protected:
    ChatChangesTest() {
        auto& store = nora.session().get<ChatStore>();
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        await(chat->membership.loadDetails(false));
    }
    QString failure(const GroupAction& action) {
        try {
            await(chat->get<ChatChanges>().manage(action));
        } catch (const std::exception& error) {
            return describe(error);
        }
        return {};
    }
    const ChatDetails::Details& group() { return *chat->membership.details.value()->metadata; }

    SignedInUser nora;
    const QString id = nora.service.group("Team", {"nora", "hana", "omar"});
    std::shared_ptr<Conversation> chat;
};

} // namespace

TEST_F(ChatChangesTest, ShowsTheGroupAsTheServiceStoresIt) {
    const auto hana = nora.service.id("hana");
    EXPECT_EQ(failure(GroupAction::role(hana, true)), "");
    EXPECT_EQ(chat->membership.details.value()->member(hana)->role, "admin");
    EXPECT_EQ(failure(GroupAction::remove(hana)), "");
    EXPECT_FALSE(chat->membership.details.value()->member(hana));

    nora.service.server.fault("PATCH", chatRoute, {.kind = Fault::refused, .status = 500, .times = 1});
    EXPECT_NE(failure(GroupAction::sending(true)), "");
    EXPECT_NE(group().onlyAdminsCanSend, true);
    EXPECT_FALSE(chat->get<ChatChanges>().updatingGroup);

    nora.service.server.fault("GET", chatRoute, {.kind = Fault::refused, .status = 500});
    EXPECT_EQ(failure(GroupAction::sending(true)), "Change saved. Reload details to see the update.");
    EXPECT_FALSE(chat->membership.details.value());

    nora.service.server.removeFault("GET", chatRoute);
    await(chat->membership.loadDetails(false));
    nora.service.server.fault("GET", chatRoute, {.kind = Fault::cut});
    const SharedTask afterChange(chat->membership.loadDetails(true));
    await(chat->membership.loadDetails(false));
    EXPECT_FALSE(chat->membership.details.value())
        << "An event about the change has replaced the first load.";
}

TEST_F(ChatChangesTest, ChecksTheGroupAfterALostResponse) {
    const auto hana = nora.service.id("hana"), omar = nora.service.id("omar");
    const auto offer = [&] { return *group().ownershipTransfer; };
    const struct {
        const char* method;
        QByteArray route;
        std::function<GroupAction()> action;
    } cases[] = {
        {"PATCH", "/members/{member}/role", [&] { return GroupAction::role(hana, true); }},
        {"PATCH", "/join-policy", [&] { return GroupAction::joinPolicy("invite_disabled"); }},
        {"PATCH", "", [&] { return GroupAction::sending(true); }},
        {"POST", "/transfer-ownership", [&] { return GroupAction::transfer(hana); }},
        {"POST", "/ownership-transfer/{transfer}/{answer}",
         [&] { return GroupAction::respond(offer(), GroupOwnershipTransfer::Response::cancel); }},
        {"DELETE", "/members/{member}", [&] { return GroupAction::remove(omar); }},
    };
    for (const auto& [method, route, action] : cases) {
        const auto wanted = action();
        nora.service.server.fault(method, chatRoute + route, {.kind = Fault::cut, .times = 1});
        EXPECT_NE(failure(wanted), "") << route.toStdString();
        nora.service.server.fault(method, chatRoute + route, {.kind = Fault::handledThenCut, .times = 1});
        EXPECT_EQ(failure(wanted), "") << route.toStdString();
    }
    EXPECT_FALSE(group().ownershipTransfer);
    EXPECT_EQ(nora.service.world.chats.find(id)->members.size(), 2u);

    auto& store = nora.session().get<ChatStore>();
    nora.service.server.fault("DELETE", chatRoute, {.kind = Fault::cut, .times = 1});
    EXPECT_ANY_THROW(await(store.exitGroup(chat, GroupExit::disband)));
    EXPECT_TRUE(store.inbox.row(id));
    nora.service.server.fault("DELETE", chatRoute, {.kind = Fault::handledThenCut, .times = 1});
    await(store.exitGroup(chat, GroupExit::disband));
    EXPECT_FALSE(store.inbox.row(id));
}

TEST_F(ChatChangesTest, RunsOneChangeAtATime) {
    nora.service.server.fault("PATCH", chatRoute, {.kind = Fault::held});
    auto& changes = chat->get<ChatChanges>();
    TaskScope page;
    page.start(changes.manage(GroupAction::sending(true)));
    EVENTUALLY(nora.service.server.requests("PATCH", chatRoute).size() == 1);
    // From another window with the same chat.
    TaskScope other;
    other.start(changes.manage(GroupAction::adding(true)));
    runReadyTasks();
    EXPECT_EQ(nora.service.server.requests("PATCH", chatRoute).size(), 1u);
    auto& store = nora.session().get<ChatStore>();
    EXPECT_THROW(await(store.exitGroup(chat, GroupExit::disband)), NetworkError);

    // The page is closed, but the change continues.
    page.abandonAll();
    nora.service.server.removeFault("PATCH", chatRoute);
    EVENTUALLY(nora.service.server.requests("PATCH", chatRoute).size() == 2 && !changes.updatingGroup);
    EXPECT_EQ(group().onlyAdminsCanSend, true);
    EXPECT_EQ(group().onlyAdminsCanAdd, true);
}

TEST_F(ChatChangesTest, SendsAnEditOnceIfTheResponseIsLost) {
    for (const auto& [method, route] : {std::pair("PATCH", chatRoute), {"POST", chatRoute + "/announcement"}})
        nora.service.server.fault(method, route, {.kind = Fault::handledThenCut, .times = 1});
    const std::vector<GroupEdit> edits{{GroupEdit::Details{.name = "Crew", .description = ""}},
                                       {GroupEdit::Announcement{"Tonight"}}};
    const auto edited = await(chat->get<ChatChanges>().edit(edits));
    EXPECT_EQ(edited.count, 2u);
    EXPECT_EQ(edited.error, "");
    EXPECT_EQ(group().announcementText, "Tonight");
}

TEST_F(ChatChangesTest, SendsAPhotoOnceIfTheResponseIsLost) {
    QImage photo(8, 8, QImage::Format_RGB32);
    photo.fill(Qt::red);
    const std::vector<GroupEdit> edits{{GroupEdit::Photo{PhotoEncoding::jpeg(photo, 0.9)}}};
    const auto failure = [&](Fault::Kind kind) {
        nora.service.server.fault("POST", chatRoute + "/avatar", {.kind = kind, .times = 1});
        return await(chat->get<ChatChanges>().edit(edits)).error;
    };
    // In the second round, the group already has a photo.
    for (int time = 0; time < 2; ++time) {
        EXPECT_NE(failure(Fault::cut), "");
        EXPECT_EQ(failure(Fault::handledThenCut), "");
    }
}

TEST_F(ChatChangesTest, StopsEditingAtTheFirstFailure) {
    nora.service.server.fault("POST", chatRoute + "/announcement",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    const std::vector<GroupEdit> edits{{GroupEdit::Details{.name = "Crew"}},
                                       {GroupEdit::Announcement{"Tonight"}},
                                       {GroupEdit::Details{.description = "Us"}}};
    const auto edited = await(chat->get<ChatChanges>().edit(edits));
    EXPECT_EQ(edited.count, 1u);
    EXPECT_NE(edited.error, "");
    EXPECT_EQ(group().name, "Crew");
    EXPECT_EQ(group().description.value_or(""), "");
    EXPECT_EQ(nora.session().get<Inbox>().row(id)->title, "Crew");
}
