#include "ChatDetails.h"
#include "ChatReport.h"
#include "GroupAction.h"
#include "GroupEdit.h"
#include "GroupJoinRequest.h"
#include "NetworkError.h"

#include "Chat.h"

#include <QJsonDocument>
#include <gtest/gtest.h>

namespace {

ChatDetails::Member member(const QString& id, const QString& role) {
    return {.userId = id, .role = role, .user = Person{.id = id, .displayName = id.toUpper()}};
}

/// Ann owns it, Bob and Ben are admins, Cleo and Dan members.
ChatDetails group() {
    return {.type = "group",
            .id = "g/1",
            .members = std::vector{member("ann", "owner"), member("bob", "admin"), member("ben", "admin"),
                                   member("cleo", "member"), member("dan", "member")},
            .metadata = ChatDetails::Details{.ownerId = "ann"}};
}

/// Returns the request in one line, or the kind of the error if there is none.
template <class Make>
QString sent(Make make) {
    try {
        const APIRequest request = make();
        auto line = rawValue(request.method) + " " + request.path.toUtf8();
        for (const auto& [name, value] : request.queryParameters.value_or(Parameters()))
            line += "?" + name.toUtf8() + "=" + value.toUtf8();
        return line + (request.body ? " " + *request.body : QByteArray());
    } catch (const NetworkError& refusal) {
        return refusal.kind == NetworkError::Kind::unavailable ? "unavailable" : "invalid";
    }
}

} // namespace

TEST(GroupActionTest, OnlySendsPermittedActions) {
    const GroupOwnershipTransfer offer{.id = "t", .requestedBy = "ann", .newOwnerId = "cleo"};
    using enum GroupOwnershipTransfer::Response;
    auto offered = group();
    offered.metadata->ownershipTransfer = offer;
    auto ownerless = group();
    ownerless.metadata->ownerId.reset();
    auto other = offer;
    other.newOwnerId = "dan";

    const struct {
        const char* about;
        ChatDetails details;
        QString user;
        GroupAction action;
        QString request;
    } cases[]{
        {"an offer", group(), "ann", GroupAction::transfer("cleo"),
         "POST /conversations/g%2F1/transfer-ownership?new_owner_id=cleo"},
        {"a second offer", offered, "ann", GroupAction::transfer("dan"), "unavailable"},
        {"an offer by an admin", group(), "bob", GroupAction::transfer("cleo"), "unavailable"},
        {"accepted", offered, "cleo", GroupAction::respond(offer, accept),
         "POST /conversations/g%2F1/ownership-transfer/t/accept"},
        {"withdrawn", offered, "ann", GroupAction::respond(offer, cancel),
         "POST /conversations/g%2F1/ownership-transfer/t/cancel"},
        {"withdrawn by the new owner", offered, "cleo", GroupAction::respond(offer, cancel), "unavailable"},
        {"another offer", offered, "cleo", GroupAction::respond(other, accept), "unavailable"},
        {"no offer", group(), "cleo", GroupAction::respond(offer, accept), "unavailable"},
        {"a new admin", group(), "ann", GroupAction::role("cleo", true),
         R"(PATCH /conversations/g%2F1/members/cleo/role {"role":"admin"})"},
        {"an admin who loses the role", group(), "ann", GroupAction::role("bob", false),
         R"(PATCH /conversations/g%2F1/members/bob/role {"role":"member"})"},
        {"an admin who already has the role", group(), "ann", GroupAction::role("bob", true), "unavailable"},
        {"roles by an admin", group(), "bob", GroupAction::role("cleo", true), "unavailable"},
        {"the owner's role", group(), "ann", GroupAction::role("ann", false), "unavailable"},
        {"an admin removes another", group(), "bob", GroupAction::remove("ben"),
         "DELETE /conversations/g%2F1/members/ben"},
        {"the owner removed", group(), "bob", GroupAction::remove("ann"), "unavailable"},
        {"admins who remove themselves", group(), "bob", GroupAction::remove("bob"), "unavailable"},
        {"a stranger removed", group(), "bob", GroupAction::remove("eve"), "unavailable"},
        {"by a member", group(), "cleo", GroupAction::sending(true), "unavailable"},
        {"sending", group(), "bob", GroupAction::sending(true),
         R"(PATCH /conversations/g%2F1 {"only_admins_can_send":true})"},
        {"adding", group(), "bob", GroupAction::adding(false),
         R"(PATCH /conversations/g%2F1 {"only_admins_can_add":false})"},
        {"everyone", group(), "bob", GroupAction::everyone(true),
         R"(PATCH /conversations/g%2F1 {"metadata":{"members_can_mention_all":true}})"},
        {"a policy", group(), "bob", GroupAction::joinPolicy("invite_disabled"),
         R"(PATCH /conversations/g%2F1/join-policy {"join_policy":"invite_disabled"})"},
        {"an unknown policy", group(), "bob", GroupAction::joinPolicy(""), "invalid"},
        {"a group without an owner", ownerless, "bob", GroupAction::sending(true), "unavailable"},
    };
    for (const auto& [about, details, user, action, request] : cases)
        EXPECT_EQ(sent([&] { return action.request(details, user); }), request) << about;
}

TEST(GroupOwnershipTransferTest, IsOnlyValidFromTheCurrentOwner) {
    auto details = group();
    details.metadata->ownershipTransfer = {.id = "t", .requestedBy = "ann", .newOwnerId = "cleo"};
    EXPECT_TRUE(details.pendingTransfer("dan"));
    EXPECT_FALSE(details.pendingTransfer("eve"));
    EXPECT_FALSE(details.canTransfer("ann", "dan"));
    // The offer of a previous owner doesn't prevent a new one.
    details.metadata->ownerId = "bob";
    EXPECT_FALSE(details.pendingTransfer("dan"));
    EXPECT_TRUE(details.canTransfer("bob", "dan"));
    EXPECT_FALSE(details.canTransfer("bob", "bob"));
    details.members->back().user.reset();
    EXPECT_FALSE(details.canTransfer("bob", "dan"));
}

TEST(GroupEditTest, OnlySendsChanges) {
    using Edit = GroupEdit;
    const struct {
        const char* about;
        QString user;
        Edit edit;
        QString request;
    } cases[]{
        {"a name by a member",
         "cleo",
         {Edit::Details{.name = "Club"}},
         R"(PATCH /conversations/g%2F1 {"name":"Club"})"},
        {"a removed description",
         "cleo",
         {Edit::Details{.description = ""}},
         R"(PATCH /conversations/g%2F1 {"description":""})"},
        {"nothing", "cleo", {Edit::Details{}}, "invalid"},
        {"a blank name", "cleo", {Edit::Details{.name = " "}}, "invalid"},
        {"101 letters", "cleo", {Edit::Details{.name = QString(101, 'a')}}, "invalid"},
        {"51 flags", "cleo", {Edit::Details{.name = QStringLiteral("🇵🇹").repeated(51)}}, "invalid"},
        {"a stranger", "eve", {Edit::Details{.name = "Club"}}, "unavailable"},
        {"an announcement",
         "bob",
         {Edit::Announcement{"Tonight"}},
         R"(POST /conversations/g%2F1/announcement {"text":"Tonight"})"},
        {"a removed announcement", "bob", {Edit::Announcement{}}, "DELETE /conversations/g%2F1/announcement"},
        {"an announcement by a member", "cleo", {Edit::Announcement{"Tonight"}}, "unavailable"},
        {"an empty photo", "bob", {Edit::Photo{}}, "invalid"},
        {"a photo that is too large", "bob", {Edit::Photo{QByteArray((5 << 20) + 1, ' ')}}, "invalid"},
    };
    for (const auto& [about, user, edit, request] : cases)
        EXPECT_EQ(sent([&] { return edit.request(group(), user); }), request) << about;
}

TEST(ChatReportTest, NamesTheGroupOrTheOtherPerson) {
    const auto reported = [](const Chat& chat, const ChatDetails& details, const QString& user) {
        const auto report = ChatReport::about(chat, details, user);
        return report ? report->target + (report->isGroup ? " as a group, " : ", ") + report->name : "nobody";
    };
    const Chat club{.conversationId = "g/1", .type = "group"};
    EXPECT_EQ(reported(club, group(), "cleo"), "g/1 as a group, Conversation");
    EXPECT_EQ(reported(club, group(), "eve"), "nobody");
    EXPECT_EQ(reported({.conversationId = "else", .type = "group"}, group(), "cleo"), "nobody");

    const Chat chat{.conversationId = "d", .type = "direct", .title = "Bobby"};
    ChatDetails pair{.id = "d", .members = std::vector{member("ann", "member"), member("bob", "member")}};
    EXPECT_EQ(reported(chat, pair, "ann"), "bob, BOB");
    pair.members->back().user.reset();
    EXPECT_EQ(reported(chat, pair, "ann"), "bob, Bobby");
    pair.members->push_back(member("cleo", "member"));
    EXPECT_EQ(reported(chat, pair, "ann"), "nobody");

    const ChatReport report{.target = "bob", .name = "BOB"};
    EXPECT_EQ(sent([&] { return report.request("spam", ""); }),
              R"(POST /reports {"reason":"spam","target_id":"bob","target_type":"user"})");
    EXPECT_EQ(sent([&] { return report.request("", ""); }), "invalid");
    EXPECT_EQ(sent([&] { return report.request("spam", QString(2001, 'a')); }), "invalid");
}

TEST(GroupJoinRequestTest, IsOnlyReviewedOnceAndByAdmins) {
    const GroupJoinRequest open{.id = QUuid("{6F9619FF-8B86-D011-B42D-00CF4FC964FF}"),
                                .conversationId = "g/1",
                                .userId = "eve",
                                .user = Person{.id = "eve"},
                                .status = "pending"};
    const auto review = [](const GroupJoinRequest& request, const QString& user) {
        return sent([&] { return request.review(group(), user, true); });
    };
    EXPECT_EQ(review(open, "bob"),
              "POST /conversations/g%2F1/join-requests/6f9619ff-8b86-d011-b42d-00cf4fc964ff/review "
              R"({"action":"approve"})");
    EXPECT_EQ(review(open, "cleo"), "unavailable");
    auto approved = open;
    approved.status = "approved";
    EXPECT_EQ(review(approved, "bob"), "unavailable");
    auto known = open;
    known.userId = "dan";
    known.user->id = "dan";
    EXPECT_EQ(review(known, "bob"), "unavailable");
    EXPECT_TRUE(approved.confirms(open, true));
    EXPECT_FALSE(approved.confirms(open, false));
    EXPECT_FALSE(open.confirms(open, true));
}
