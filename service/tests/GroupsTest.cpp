#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

struct Club {
    Club() { service.contacts.connect(service.id("nora"), service.id("paul")); }

    QString path(const QString& rest = {}) const { return "/conversations/" + chat + rest; }
    QJsonValue metadata() { return hana.get(path())["metadata"]; }

    Service service;
    const QString chat = service.group("Book club", {"nora", "hana", "oskar"});
    ApiClient nora{service, "nora"}, hana{service, "hana"}, paul{service, "paul"};
};

} // namespace

TEST(Groups, AreCreatedOnceAndInviteStrangers) {
    Club club;
    const auto stranger = club.service.id("zoe"), known = club.service.id("paul");
    const QJsonObject creation{{"type", "group"},
                               {"request_id", service::newId().toUpper()},
                               {"member_ids", QJsonArray{known, stranger}}};
    const auto made = club.nora.post("/conversations", creation);
    EXPECT_EQ(made["invited_user_ids"], QJsonArray{stranger});
    EXPECT_EQ(club.nora.post("/conversations", creation)["id"], made["id"]);
    EXPECT_EQ(club.nora.get("/conversations/" + made["id"].toString())["members"].toArray().size(), 2);
    EXPECT_EQ(club.service.world.groupInvitations.size(), 1);

    ApiClient zoe(club.service, "zoe");
    const auto card = zoe.get("/conversations/inbox")["items"][0]["last_message_id"].toString();
    const auto invitation =
        zoe.get("/messages/" + card)["metadata"]["group_invitation"]["invitation_id"].toString();
    const auto path = "/conversations/invitations/" + invitation;
    EXPECT_EQ(club.paul.get(path).status, 404);
    EXPECT_EQ(club.nora.post(path + "/accept").status, 403);
    EXPECT_EQ(zoe.post(path + "/decline").status, 200);
    EXPECT_EQ(zoe.post(path + "/accept")["joined"], true) << "a declined invitation can still be accepted";
    EXPECT_EQ(club.nora.remove(path).status, 409);
}

TEST(Groups, MembersChangeTextsAndAdminsChangeRules) {
    Club club;
    ChannelClient channel(club.service, club.hana);
    EXPECT_EQ(club.hana.patch(club.path(), {{"description", "Novels"}}).status, 200);
    EXPECT_EQ(channel.receive("conversation.updated")["payload"]["conversation_id"], club.chat);
    EXPECT_EQ(club.metadata()["description"], "Novels");
    const QJsonObject closed{{"only_admins_can_send", true}};
    EXPECT_EQ(club.hana.patch(club.path(), closed).status, 403);
    EXPECT_EQ(club.nora.patch(club.path(), closed).status, 200);
    EXPECT_EQ(
        club.nora.patch(club.path(), {{"metadata", QJsonObject{{"members_can_mention_all", true}}}}).status,
        200);
    EXPECT_EQ(club.metadata()["members_can_mention_all"], true);
    const QJsonObject message{{"request_id", service::newId()}, {"content", service::textContent("Hi")}};
    EXPECT_EQ(club.hana.post(club.path("/messages"), message).status, 403);
    EXPECT_EQ(club.paul.patch(club.path(), {{"name", "Mine"}}).status, 404);
    EXPECT_EQ(club.nora.post(club.path("/announcement"), {{"text", "Cake on Friday"}}).status, 200);
    EXPECT_EQ(club.metadata()["announcement_text"], "Cake on Friday");
    EXPECT_EQ(club.nora.remove(club.path("/announcement")).status, 200);
    EXPECT_TRUE(club.metadata()["announcement_text"].isUndefined());
}

TEST(Groups, HaveRolesThatOnlyTheOwnerAssigns) {
    Club club;
    const auto hana = club.service.id("hana"), oskar = club.service.id("oskar"),
               nora = club.service.id("nora");
    const auto member = [&](const QString& id) { return club.path("/members/" + id); };
    EXPECT_EQ(club.hana.remove(member(oskar)).status, 403);
    EXPECT_EQ(club.hana.patch(member(hana) + "/role", {{"role", "admin"}}).status, 403);
    EXPECT_EQ(club.nora.patch(member(hana) + "/role", {{"role", "admin"}}).status, 200);
    EXPECT_EQ(club.hana.remove(member(nora)).status, 403);
    ChannelClient channel(club.service, club.nora);
    EXPECT_EQ(club.hana.remove(member(oskar)).status, 200);
    EXPECT_EQ(channel.receive("member.removed")["payload"]["user_id"], oskar);

    const auto offer = [&](const QString& id) {
        return club.nora.post(club.path("/transfer-ownership?new_owner_id=" + id)).status;
    };
    club.service.groups.join(*club.service.world.chats.find(club.chat), club.service.id("paul"), {}, "came");
    EXPECT_EQ(offer(club.service.id("paul")), 200);
    EXPECT_EQ(offer(hana), 409) << "only one offer can be open";
    club.paul.post(club.path("/leave"));
    EXPECT_EQ(offer(hana), 200);
    const auto transfer =
        club.path("/ownership-transfer/" + club.metadata()["ownership_transfer"]["id"].toString());
    EXPECT_EQ(club.nora.post(transfer + "/accept").status, 403);
    EXPECT_EQ(club.hana.post(transfer + "/accept").status, 200);
    EXPECT_EQ(club.metadata()["owner_id"], hana);
    EXPECT_EQ(club.nora.post(club.path("/leave")).status, 200) << "the former owner can leave";
}

TEST(Groups, CanBeJoinedByLinkWithApproval) {
    Club club;
    club.service.say(club.chat, "nora", "Before");
    const auto code = [&] { return club.hana.get(club.path("/invite-code"))["invite_code"].toString(); };
    const auto first = code();
    EXPECT_EQ(club.hana.post(club.path("/invite-code")).status, 403);
    EXPECT_EQ(club.paul.get("/conversations/join/" + first + "/preview")["member_count"], 3);
    EXPECT_EQ(club.paul.post("/conversations/join/" + first)["requested"], true);
    const auto notices = [](ApiClient& client) { return client.get("/notifications/inbox")["items"]; };
    EXPECT_EQ(notices(club.nora)[0]["title"], "Paul");
    EXPECT_EQ(notices(club.nora)[0]["conversation_id"], club.chat);
    EXPECT_EQ(notices(club.hana), QJsonArray()) << "only admins decide";
    const auto request = club.nora.get(club.path("/join-requests")).list().first();
    EXPECT_EQ(request["user"]["id"], club.service.id("paul"));
    const auto review = club.path("/join-requests/" + request["id"].toString() + "/review");
    EXPECT_EQ(club.hana.post(review, {{"action", "approve"}}).status, 403);
    EXPECT_EQ(club.nora.post(review, {{"action", "approve"}})["status"], "approved");
    EXPECT_EQ(notices(club.nora), QJsonArray());
    const auto seen = club.paul.get(club.path("/messages"))["messages"].toArray();
    EXPECT_EQ(seen.size(), 1) << "new members only see new messages";

    EXPECT_EQ(club.nora.post(club.path("/invite-code")).status, 200);
    EXPECT_EQ(club.paul.get("/conversations/join/" + first + "/preview").status, 404);
    club.nora.patch(club.path("/join-policy"), {{"join_policy", "open_qr"}});
    ApiClient zoe(club.service, "zoe");
    EXPECT_EQ(zoe.post("/conversations/join/" + code())["joined"], true);
    club.nora.patch(club.path("/join-policy"), {{"join_policy", "invite_disabled"}});
    EXPECT_EQ(club.nora.get(club.path("/invite-code"))["invites_enabled"], false);
}

TEST(Groups, ListNewJoinRequestsLast) {
    Club club;
    QStringList asked, listed;
    for (int minute = 0; minute < 8; ++minute) {
        asked += club.service.id("person" + QString::number(minute));
        club.service.world.joinRequests.add(
            {.id = service::newId(),
             .chat = club.chat,
             .account = asked.back(),
             .created = club.service.world.stamp(std::chrono::minutes(minute))});
    }
    for (const QJsonValue request : club.nora.get(club.path("/join-requests")).list())
        listed += request["user"]["id"].toString();
    EXPECT_EQ(listed, asked);
}

TEST(Groups, NewMembersAreNoReadersOfEarlierMessages) {
    Club club;
    const auto before = club.service.say(club.chat, "nora", "Before");
    const auto readers = [&](const QString& message) {
        QStringList names;
        for (const QJsonValue reader : club.nora.get("/messages/" + message + "/status")["read_by"].toArray())
            names += club.service.world.accounts.find(reader["user_id"].toString())->username;
        return names;
    };
    club.service.groups.join(*club.service.world.chats.find(club.chat), club.service.id("paul"), {}, "came");
    EXPECT_EQ(readers(before), QStringList());
    club.service.chats.read(*club.service.world.chats.find(club.chat), club.service.id("hana"), 1);
    const auto after = club.service.say(club.chat, "nora", "After");
    club.service.say(club.chat, "paul", "Hello");
    EXPECT_EQ(readers(after), QStringList("paul"));
    EXPECT_EQ(readers(before), QStringList("hana"));
    // Clearing the chat doesn't change what somebody has read.
    club.service.chats.clear(*club.service.world.chats.find(club.chat), club.service.id("hana"), 3);
    EXPECT_EQ(readers(before), QStringList("hana"));
}

TEST(Reports, NeedAKnownReasonAndAChatOfTheReporter) {
    Club club;
    QJsonObject report{{"target_type", "conversation"}, {"target_id", club.chat}, {"reason", "spam"}};
    EXPECT_EQ(club.nora.get("/reports/reasons")["reasons"][0]["value"], "spam");
    EXPECT_EQ(club.nora.post("/reports", report).status, 200);
    EXPECT_EQ(club.paul.post("/reports", report).status, 404);
    report["reason"] = "boring";
    EXPECT_EQ(club.nora.post("/reports", report).status, 400);
    const QJsonObject feedback{{"message", "Nice"}, {"category", "general"}, {"context", QJsonObject()}};
    EXPECT_EQ(club.nora.post("/settings/feedback", feedback).status, 200);
}
