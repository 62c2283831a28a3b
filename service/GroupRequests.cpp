#include "Areas.h"
#include "Groups.h"
#include "KeptFiles.h"
#include "People.h"

#include <algorithm>

namespace service {

namespace {

struct GroupChange {
    std::optional<QString> name;
    std::optional<QString> description;
    std::optional<bool> onlyAdminsCanSend;
    std::optional<bool> onlyAdminsCanAdd;
    std::optional<QJsonObject> metadata;
};
BOOST_DESCRIBE_STRUCT(GroupChange, (), (name, description, onlyAdminsCanSend, onlyAdminsCanAdd, metadata))

struct MentionRule {
    bool membersCanMentionAll;
};
BOOST_DESCRIBE_STRUCT(MentionRule, (), (membersCanMentionAll))

struct Announcement {
    QString text;
};
BOOST_DESCRIBE_STRUCT(Announcement, (), (text))

struct People {
    std::vector<QString> userIds;
};
BOOST_DESCRIBE_STRUCT(People, (), (userIds))

struct Role {
    QString role;
};
BOOST_DESCRIBE_STRUCT(Role, (), (role))

struct JoinPolicy {
    QString joinPolicy;
};
BOOST_DESCRIBE_STRUCT(JoinPolicy, (), (joinPolicy))

struct Review {
    QString action;
};
BOOST_DESCRIBE_STRUCT(Review, (), (action))

const Chat& groupOf(const Service& service, const Call& call) {
    const auto& chat = service.chats.chat(call.segment("id"), call.caller.id);
    if (!chat.isGroup())
        throw Refusal{403, "This is no group."};
    return chat;
}

const Chat& managed(const Service& service, const Call& call) {
    const auto& chat = groupOf(service, call);
    if (!Groups::manages(chat, call.caller.id))
        throw Refusal{403, "Only admins can do this."};
    return chat;
}

const Chat& owned(const Service& service, const Call& call) {
    const auto& chat = groupOf(service, call);
    if (chat.metadata["owner_id"] != call.caller.id)
        throw Refusal{403, "Only the owner can do this."};
    return chat;
}

const Member& memberOf(const Chat& chat, const QString& account) {
    const auto* member = chat.member(account);
    if (!member)
        throw Refusal{404, "This person is not in the group."};
    return *member;
}

void checkLength(const QString& text, int minimum, int maximum) {
    if (text.trimmed().size() < minimum || text.toUcs4().size() > maximum)
        throw Refusal{400,
                      "Use " + QString::number(minimum) + " to " + QString::number(maximum) + " characters."};
}

Chats::Event eventOf(const GroupChange& change, const Chat& chat) {
    if (change.name && change.name != chat.title)
        return {"group_updated", "named the group “" + *change.name + "”", {{"new_name", *change.name}}};
    if (change.description && chat.metadata["description"] != *change.description)
        return {"group_updated", "changed the group’s description", {{"field", "description"}}};
    return {};
}

QJsonValue changeGroup(Service& service, const Call& call) {
    const auto change = call.body<GroupChange>();
    const bool isText = !change.onlyAdminsCanAdd && !change.onlyAdminsCanSend && !change.metadata;
    const auto& chat = isText ? groupOf(service, call) : managed(service, call);
    checkLength(change.name.value_or(chat.title), 1, 100);
    checkLength(change.description.value_or(QString()), 0, 500);
    service.groups.change(chat, call.caller.id, eventOf(change, chat), [&](Chat& group) {
        group.title = change.name.value_or(group.title);
        if (change.description)
            group.metadata["description"] = *change.description;
        if (change.onlyAdminsCanSend)
            group.metadata["only_admins_can_send"] = *change.onlyAdminsCanSend;
        if (change.onlyAdminsCanAdd)
            group.metadata["only_admins_can_add"] = *change.onlyAdminsCanAdd;
        if (change.metadata)
            group.metadata["members_can_mention_all"] =
                bodyOf<MentionRule>(*change.metadata).membersCanMentionAll;
    });
    return QJsonObject{{"id", chat.id}};
}

QJsonValue changePicture(Service& service, const Call& call) {
    const auto& chat = managed(service, call);
    const auto& picture = keepFile(service.world, call);
    if (!picture.width || picture.size > 5 << 20)
        throw Refusal{400, "Choose a picture of up to 5 MB."};
    service.groups.change(chat, call.caller.id, {"group_photo_changed", "changed the group’s photo"},
                          [&](Chat& group) { group.picture = picture.id; });
    return QJsonObject{{"avatar_url", service.wire.mediaUrl(picture.id)}};
}

QJsonValue announce(Service& service, const Call& call, const QString& text) {
    const auto& chat = managed(service, call);
    checkLength(text, 0, 500);
    service.groups.change(chat, call.caller.id,
                          {"announcement_changed", text.isEmpty() ? QString() : "announced: " + text},
                          [&](Chat& group) {
                              if (text.isEmpty())
                                  group.metadata.remove("announcement_text");
                              else
                                  group.metadata["announcement_text"] = text;
                          });
    return QJsonObject();
}

QJsonValue add(Service& service, const Call& call) {
    const auto& chat = groupOf(service, call);
    if (!Groups::mayAdd(chat, call.caller.id))
        throw Refusal{403, "Only admins can add people here."};
    const auto people = call.body<People>().userIds;
    for (const auto& id : people)
        reachable(service, id, call.caller.id);
    const auto admission = service.groups.admit(chat, people, call.caller.id);
    return QJsonObject{{"added", qint64(admission.added.size())},
                       {"invited", qint64(admission.invited.size())}};
}

QJsonValue removeMember(Service& service, const Call& call) {
    const auto& chat = managed(service, call);
    const auto account = memberOf(chat, call.segment("member")).account;
    if (account == call.caller.id || chat.metadata["owner_id"] == account)
        throw Refusal{403, "This member can’t be removed."};
    service.groups.remove(chat, account, call.caller.id);
    return QJsonObject();
}

QJsonValue changeRole(Service& service, const Call& call) {
    const auto& chat = owned(service, call);
    const auto role = call.body<Role>().role;
    const auto& member = memberOf(chat, call.segment("member"));
    if ((role != "admin" && role != "member") || member.account == call.caller.id)
        throw Refusal{400, "There is no such role."};
    const auto& name = service.world.accounts.find(member.account)->name;
    service.groups.change(
        chat, call.caller.id,
        {"role_changed",
         role == "admin" ? "made " + name + " an admin" : "took the admin role from " + name,
         {{"user_id", member.account}, {"new_role", role}}},
        [&](Chat& group) { group.member(member.account)->role = role; });
    return QJsonObject();
}

QJsonValue changeJoinPolicy(Service& service, const Call& call) {
    const auto& chat = managed(service, call);
    const auto policy = call.body<JoinPolicy>().joinPolicy;
    if (!QStringList{"open_qr", "approval_required", "invite_disabled"}.contains(policy))
        throw Refusal{400, "There is no such policy."};
    service.groups.change(chat, call.caller.id,
                          {"join_policy_changed", "changed who can join", {{"new_policy", policy}}},
                          [&](Chat& group) { group.metadata["join_policy"] = policy; });
    return QJsonObject();
}

QJsonValue offerOwnership(Service& service, const Call& call) {
    const auto& chat = owned(service, call);
    const auto newOwner = memberOf(chat, call.parameter("new_owner_id")).account;
    if (newOwner == call.caller.id || chat.metadata.contains("ownership_transfer"))
        throw Refusal{409, "This can’t be done now."};
    service.groups.change(chat, call.caller.id, {}, [&](Chat& group) {
        group.metadata["ownership_transfer"] =
            QJsonObject{{"id", newId()}, {"requested_by", call.caller.id}, {"new_owner_id", newOwner}};
    });
    if (service.groups.onOffered)
        service.groups.onOffered(chat);
    return QJsonObject();
}

QJsonValue answerOffer(Service& service, const Call& call) {
    const auto& chat = groupOf(service, call);
    const auto transfer = chat.metadata["ownership_transfer"].toObject();
    const auto answer = call.segment("answer");
    const bool isKnown = answer == "accept" || answer == "decline" || answer == "cancel";
    if (transfer["id"] != call.segment("transfer") || !isKnown)
        throw Refusal{404, "This is no longer open."};
    if (transfer[answer == "cancel" ? "requested_by" : "new_owner_id"] != call.caller.id)
        throw Refusal{403, "Somebody else is asked."};
    if (answer == "accept")
        service.groups.transferOwnership(chat, call.caller.id);
    else
        service.groups.change(chat, call.caller.id, {},
                              [](Chat& group) { group.metadata.remove("ownership_transfer"); });
    return QJsonObject();
}

QJsonObject shown(const Service& service, const JoinRequest& request) {
    QJsonObject shown{{"id", request.id},
                      {"conversation_id", request.chat},
                      {"user_id", request.account},
                      {"user", service.wire.person(*service.world.accounts.find(request.account))},
                      {"status", request.status}};
    if (request.note)
        shown["note"] = *request.note;
    return shown;
}

QJsonValue joinRequests(const Service& service, const Call& call) {
    const auto& chat = managed(service, call);
    std::vector<const JoinRequest*> pending;
    for (const auto& [id, request] : service.world.joinRequests)
        if (request.chat == chat.id && request.status == "pending")
            pending.push_back(&request);
    std::ranges::sort(pending, {}, &JoinRequest::created);
    QJsonArray list;
    for (const auto* request : pending)
        list.append(shown(service, *request));
    return list;
}

QJsonValue review(Service& service, const Call& call) {
    const auto& chat = managed(service, call);
    const auto* request = service.world.joinRequests.find(call.segment("request"));
    if (!request || request->chat != chat.id || request->status != "pending")
        throw Refusal{404, "This request is no longer open."};
    const auto action = call.body<Review>().action;
    if (action != "approve" && action != "reject")
        throw Refusal{400, "A request is approved or rejected."};
    service.groups.close(*request, action == "approve" ? "approved" : "rejected");
    if (action == "approve")
        service.groups.enter(chat, request->account, false);
    return shown(service, *request);
}

} // namespace

void serveGroups(Service& service) {
    auto& api = service.api;
    const QByteArray group = "/conversations/{id}";
    api.route("PATCH", group, [&](const Call& call) { return changeGroup(service, call); });
    api.upload("POST", group + "/avatar", [&](const Call& call) { return changePicture(service, call); });
    api.route("POST", group + "/announcement",
              [&](const Call& call) { return announce(service, call, call.body<Announcement>().text); });
    api.route("DELETE", group + "/announcement",
              [&](const Call& call) { return announce(service, call, {}); });
    api.route("POST", group + "/members", [&](const Call& call) { return add(service, call); });
    api.route("DELETE", group + "/members/{member}",
              [&](const Call& call) { return removeMember(service, call); });
    api.route("PATCH", group + "/members/{member}/role",
              [&](const Call& call) { return changeRole(service, call); });
    api.route("PATCH", group + "/join-policy",
              [&](const Call& call) { return changeJoinPolicy(service, call); });
    api.route("POST", group + "/transfer-ownership",
              [&](const Call& call) { return offerOwnership(service, call); });
    api.route("POST", group + "/ownership-transfer/{transfer}/{answer}",
              [&](const Call& call) { return answerOffer(service, call); });
    api.route("GET", group + "/join-requests", [&](const Call& call) { return joinRequests(service, call); });
    api.route("POST", group + "/join-requests/{request}/review",
              [&](const Call& call) { return review(service, call); });
}

} // namespace service
