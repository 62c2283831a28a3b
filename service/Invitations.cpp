#include "Areas.h"
#include "Groups.h"
#include "People.h"

#include <algorithm>

namespace service {

using namespace std::chrono_literals;

namespace {

constexpr int codeLength = 22;

QJsonObject shown(const Service& service, const GroupInvitation& invitation) {
    const auto* chat = service.world.chats.find(invitation.chat);
    const auto person = [&](const QString& id) {
        return service.wire.person(*service.world.accounts.find(id));
    };
    QJsonObject shown{{"id", invitation.id},
                      {"conversation_id", invitation.chat},
                      {"group", QJsonObject{{"name", chat ? chat->title : QString()},
                                            {"member_count", chat ? qint64(chat->members.size()) : 0}}},
                      {"inviter", person(invitation.inviter)},
                      {"invitee", person(invitation.invitee)},
                      // The group may have been disbanded.
                      {"status", chat ? invitation.status : "unavailable"},
                      {"created_at", invitation.created},
                      {"expires_at", invitation.expires},
                      {"requires_approval", invitation.requiresApproval}};
    if (invitation.outcome)
        shown["outcome"] = *invitation.outcome;
    return shown;
}

const GroupInvitation& invitationOf(const Service& service, const Call& call) {
    const auto* invitation = service.world.groupInvitations.find(call.segment("invitation").toLower());
    if (!invitation || (invitation->inviter != call.caller.id && invitation->invitee != call.caller.id))
        throw Refusal{404, "There is no such invitation."};
    return *invitation;
}

/// Returns an invitation that can still be answered or withdrawn. `side` is the person who may do so.
GroupInvitation& openInvitation(Service& service, const Call& call, QString GroupInvitation::* side) {
    const auto& invitation = invitationOf(service, call);
    if (invitation.*side != call.caller.id)
        throw Refusal{403, "Somebody else is invited."};
    if ((invitation.status != "pending" && invitation.status != "declined") ||
        invitation.expires <= service.world.stamp() || !service.world.chats.find(invitation.chat))
        throw Refusal{409, "This invitation can no longer be used."};
    return service.world.groupInvitations.edit(invitation.id);
}

void notifyInvited(Service& service, const GroupInvitation& invitation) {
    service.hub.sendEvent({invitation.inviter, invitation.invitee}, "group_invitation.updated",
                          {{"invitation_id", invitation.id}});
}

QJsonObject admission(const Chat& chat, bool joined) {
    return {{"conversation_id", chat.id}, {"joined", joined}, {"requested", !joined}};
}

QJsonValue accept(Service& service, const Call& call) {
    auto& invitation = openInvitation(service, call, &GroupInvitation::invitee);
    const auto& chat = *service.world.chats.find(invitation.chat);
    const bool joined = service.groups.enter(chat, call.caller.id, invitation.requiresApproval);
    invitation.status = "accepted";
    invitation.outcome = joined ? "joined" : "requested";
    notifyInvited(service, invitation);
    return admission(chat, joined);
}

QJsonValue decline(Service& service, const Call& call) {
    auto& invitation = openInvitation(service, call, &GroupInvitation::invitee);
    invitation.status = "declined";
    notifyInvited(service, invitation);
    return QJsonObject();
}

QJsonValue withdraw(Service& service, const Call& call) {
    auto& invitation = openInvitation(service, call, &GroupInvitation::inviter);
    invitation.status = "withdrawn";
    notifyInvited(service, invitation);
    return QJsonObject();
}

QJsonValue listed(const Service& service, const Call& call) {
    const bool sent = call.parameter("direction") == "sent";
    const auto chat = call.parameter("conversation_id");
    QJsonArray items;
    for (const auto& [id, invitation] : service.world.groupInvitations)
        if ((sent ? invitation.inviter : invitation.invitee) == call.caller.id &&
            invitation.status == "pending" && (chat.isEmpty() || invitation.chat == chat) &&
            service.world.chats.find(invitation.chat))
            items.append(shown(service, invitation));
    return QJsonObject{{"items", items}};
}

QString codeOf(Service& service, const Chat& chat, bool renewed) {
    const auto* link = service.world.groupLinks.find(chat.id);
    if (!link || renewed)
        link = &service.world.groupLinks.add({.id = chat.id, .code = newSecret().left(codeLength)});
    return link->code;
}

QJsonValue inviteCode(Service& service, const Call& call, bool renewed) {
    const auto& chat = service.chats.chat(call.segment("id"), call.caller.id);
    const auto policy = chat.metadata["join_policy"];
    if (!chat.isGroup() || (renewed && !Groups::manages(chat, call.caller.id)))
        throw Refusal{403, "Only admins can do this."};
    const bool isOpen = policy != "invite_disabled";
    QJsonObject state{{"conversation_id", chat.id}, {"invites_enabled", isOpen}, {"join_policy", policy}};
    if (isOpen)
        state["invite_code"] = codeOf(service, chat, renewed);
    return state;
}

const Chat& groupBehind(const Service& service, const Call& call) {
    const auto code = call.segment("code");
    const auto found = std::ranges::find_if(service.world.groupLinks,
                                            [&](const auto& entry) { return entry.second.code == code; });
    const auto* chat =
        found == service.world.groupLinks.end() ? nullptr : service.world.chats.find(found->first);
    if (!chat || chat->metadata["join_policy"] == "invite_disabled")
        throw Refusal{404, "This link no longer works."};
    return *chat;
}

QJsonValue preview(const Service& service, const Call& call) {
    const auto& chat = groupBehind(service, call);
    return QJsonObject{{"name", chat.title},
                       {"member_count", qint64(chat.members.size())},
                       {"join_policy", chat.metadata["join_policy"]}};
}

QJsonValue join(Service& service, const Call& call) {
    const auto& chat = groupBehind(service, call);
    return admission(chat, service.groups.enter(chat, call.caller.id,
                                                chat.metadata["join_policy"] == "approval_required"));
}

QJsonObject shown(const World& world, const PersonalInvitation& invitation) {
    return {{"code", invitation.id},
            {"creator_id", invitation.creator},
            {"is_valid", !invitation.claimedBy && invitation.expires > world.stamp()},
            {"expires_at", invitation.expires}};
}

QJsonValue personalInvitations(const Service& service, const Call& call) {
    QJsonArray open;
    for (const auto& [code, invitation] : service.world.invitations)
        if (invitation.creator == call.caller.id &&
            (!invitation.claimedBy || call.parameter("include_claimed") != "false"))
            open.append(shown(service.world, invitation));
    return open;
}

QJsonValue inviteFriend(Service& service, const Call& call) {
    return shown(service.world, service.world.invitations.add({.id = newSecret().left(codeLength),
                                                               .creator = call.caller.id,
                                                               .expires = service.world.stamp(24h * 30)}));
}

} // namespace

void serveInvitations(Service& service) {
    auto& api = service.api;
    const QByteArray invitation = "/conversations/invitations/{invitation}";
    const QByteArray code = "/conversations/{id}/invite-code";
    api.route("GET", "/conversations/invitations", [&](const Call& call) { return listed(service, call); });
    api.route("GET", invitation,
              [&](const Call& call) { return shown(service, invitationOf(service, call)); });
    api.route("POST", invitation + "/accept", [&](const Call& call) { return accept(service, call); });
    api.route("POST", invitation + "/decline", [&](const Call& call) { return decline(service, call); });
    api.route("DELETE", invitation, [&](const Call& call) { return withdraw(service, call); });
    api.route("GET", code, [&](const Call& call) { return inviteCode(service, call, false); });
    api.route("POST", code, [&](const Call& call) { return inviteCode(service, call, true); });
    api.route("GET", "/conversations/join/{code}/preview",
              [&](const Call& call) { return preview(service, call); });
    api.route("POST", "/conversations/join/{code}", [&](const Call& call) { return join(service, call); });
    api.route("GET", "/invitations", [&](const Call& call) { return personalInvitations(service, call); });
    api.route("POST", "/invitations", [&](const Call& call) { return inviteFriend(service, call); });
}

} // namespace service
