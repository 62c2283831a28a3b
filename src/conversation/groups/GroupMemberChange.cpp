#include "GroupMemberChange.h"

#include "Chat.h"
#include "ChatDetails.h"
#include "Translated.h"

namespace {

GroupMemberChange roleChange(const Person& member, bool admin) {
    const auto title = admin ? translated("Make admin") : translated("Remove admin role");
    return {.action = GroupAction::role(member.id, admin),
            .title = title,
            .question = (admin ? translated("Make %1 an admin?") : translated("Remove %1’s admin role?"))
                            .arg(member.name()),
            .confirmation = title};
}

} // namespace

std::vector<GroupMemberChange> GroupMemberChange::all(const ChatDetails& details, const QString& account,
                                                      const Person& member, const Chat& chat) {
    const auto owner = details.metadata ? details.metadata->ownerId : std::nullopt;
    if (!details.managesGroup(account) || member.id == account || member.id == owner)
        return {};
    std::vector<GroupMemberChange> changes;
    const bool isOwner = owner == account || details.member(account)->role == u"owner";
    const auto& role = details.member(member.id)->role;
    if (isOwner && (role == u"admin" || role == u"member"))
        changes.push_back(roleChange(member, role == u"member"));
    if (details.canTransfer(account, member.id))
        changes.push_back(
            {.action = GroupAction::transfer(member.id),
             .title = translated("Transfer ownership…"),
             .question = translated("Ask %1 to take ownership of %2?").arg(member.name(), chat.name()),
             .explanation = translated("You stay the owner until they accept. Then you become an admin."),
             .confirmation = translated("Send request")});
    changes.push_back({.action = GroupAction::remove(member.id),
                       .title = translated("Remove from group"),
                       .question = translated("Remove %1 from %2?").arg(member.name(), chat.name()),
                       .confirmation = translated("Remove"),
                       .destructive = true});
    return changes;
}

#include "moc_GroupMemberChange.cpp"
