#include "Groups.h"

#include <algorithm>

namespace service {

using namespace std::chrono_literals;

bool Groups::manages(const Chat& chat, const QString& account) {
    const auto* member = chat.member(account);
    return member && chat.isGroup() && (member->role != "member" || chat.metadata["owner_id"] == account);
}

bool Groups::mayAdd(const Chat& chat, const QString& account) {
    return manages(chat, account) ||
           (chat.isGroup() && chat.member(account) && chat.metadata["only_admins_can_add"] == false &&
            chat.metadata["join_policy"] == "open_qr");
}

bool Groups::isAddedAtOnce(const QString& account, const QString& by) const {
    return contacts.areContacts(by, account) || contacts.responsibleAccount(account) == by ||
           (world.accounts.find(account)->isAgent() &&
            contacts.areContacts(by, contacts.responsibleAccount(account)));
}

Groups::Admission Groups::admit(const Chat& chat, const std::vector<QString>& accounts, const QString& by) {
    Admission admission;
    for (const auto& account : accounts) {
        if (chat.member(account))
            continue;
        if (isAddedAtOnce(account, by)) {
            join(chat, account, "member_added", "joined, added by " + world.accounts.find(by)->name);
            admission.added.push_back(account);
        } else {
            invite(chat, account, by);
            admission.invited.push_back(account);
        }
    }
    return admission;
}

void Groups::join(const Chat& chat, const QString& account, const QString& event, const QString& text) {
    // New members can't read earlier messages.
    const auto before = qint64(chats.history(chat.id).size());
    world.chats.edit(chat.id).members.push_back(
        {.account = account, .membership = newId(), .cleared = before, .joined = before});
    if (const auto* request = openRequest(chat, account))
        close(*request, "approved");
    hub.notifyChat(chat, "member.joined", {{"user_id", account}});
    hub.sendEvent({account}, "inbox.updated", {{"conversation_id", chat.id}});
    chats.note(chat, account, {event, text});
}

void Groups::remove(const Chat& chat, const QString& account, const QString& by) {
    chats.note(chat, by,
               {"member_removed", "removed " + world.accounts.find(account)->name, {{"user_id", account}}});
    hub.notifyChat(chat, "member.removed", {{"user_id", account}});
    auto& edited = world.chats.edit(chat.id);
    std::erase_if(edited.members, [&](const Member& member) { return member.account == account; });
    if (edited.metadata.value("ownership_transfer")["new_owner_id"] == account)
        edited.metadata.remove("ownership_transfer");
}

void Groups::invite(const Chat& chat, const QString& account, const QString& by) {
    for (const auto& [id, invitation] : world.groupInvitations)
        if (invitation.chat == chat.id && invitation.invitee == account && invitation.status == "pending" &&
            invitation.expires > world.stamp())
            return;
    const auto& invitation = world.groupInvitations.add(
        {.id = newId(),
         .chat = chat.id,
         .inviter = by,
         .invitee = account,
         .created = world.stamp(),
         .expires = world.stamp(24h * 7),
         .requiresApproval = !manages(chat, by) && chat.metadata["join_policy"] == "approval_required"});
    hub.sendEvent({account, by}, "group_invitation.updated", {{"invitation_id", invitation.id}});
    auto content = textContent("You’re invited to join “" + chat.title + "”.");
    chats.post(chats.direct(by, account),
               {.author = by,
                .content = content,
                .metadata = {{"group_invitation", QJsonObject{{"invitation_id", invitation.id}}}}});
}

bool Groups::enter(const Chat& chat, const QString& account, bool requiresApproval) {
    if (chat.member(account))
        return true;
    if (!requiresApproval) {
        join(chat, account, "member_joined", "joined the group");
        return true;
    }
    if (!openRequest(chat, account))
        announce(world.joinRequests.add(
            {.id = newId(), .chat = chat.id, .account = account, .created = world.stamp()}));
    return false;
}

const JoinRequest* Groups::openRequest(const Chat& chat, const QString& account) const {
    const auto found = std::ranges::find_if(world.joinRequests, [&](const auto& entry) {
        const auto& request = entry.second;
        return request.chat == chat.id && request.account == account && request.status == "pending";
    });
    return found == world.joinRequests.end() ? nullptr : &found->second;
}

void Groups::announce(const JoinRequest& request) {
    const auto& chat = *world.chats.find(request.chat);
    for (const auto& member : chat.members)
        if (manages(chat, member.account))
            notices.add({.account = member.account,
                         .source = "interaction",
                         .subject = request.id,
                         .title = world.accounts.find(request.account)->name,
                         .body = "Would like to join “" + chat.title + "”. Answer in the group’s info.",
                         .chat = chat.id,
                         .data = {{"type", "join_request"}}});
}

void Groups::close(const JoinRequest& request, const QString& status) {
    world.joinRequests.edit(request.id).status = status;
    for (const auto& member : world.chats.find(request.chat)->members)
        notices.remove(member.account, request.id);
}

void Groups::change(const Chat& chat, const QString& by, const Chats::Event& event,
                    const std::function<void(Chat&)>& change) {
    change(world.chats.edit(chat.id));
    hub.notifyChat(chat, "conversation.updated", {});
    if (!event.text.isEmpty())
        chats.note(chat, by, event);
}

void Groups::transferOwnership(const Chat& chat, const QString& newOwner) {
    change(chat, newOwner, {"ownership_transferred", "owns the group now"}, [&](Chat& given) {
        given.member(given.metadata.value("owner_id").toString())->role = "admin";
        given.member(newOwner)->role = "owner";
        given.metadata["owner_id"] = newOwner;
        given.metadata.remove("ownership_transfer");
    });
}

} // namespace service
