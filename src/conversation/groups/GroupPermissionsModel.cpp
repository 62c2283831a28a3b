#include "GroupPermissionsModel.h"

#include "ChatChanges.h"
#include "Membership.h"

namespace {

const QStringList policyNames{"open_qr", "approval_required", "invite_disabled"};

} // namespace

void GroupPermissionsModel::begin() {
    available.setBinding([this] {
        const auto& details = conversation->membership.details.value();
        return details && details->metadata && details->managesGroup(conversation->accountID());
    });
    const auto derive = [this]<class T>(ObservedValue<T>& property, auto value) {
        property.setBinding([this, value]() -> T {
            return value(available ? *conversation->membership.details.value()->metadata
                                   : ChatDetails::Details());
        });
    };
    using Group = ChatDetails::Details;
    derive(onlyAdminsSend, [](const Group& group) { return group.onlyAdminsCanSend == true; });
    derive(canChangeAdding, [](const Group& group) { return group.joinPolicy == u"open_qr"; });
    derive(onlyAdminsAdd, [](const Group& group) {
        // This setting only has an effect if anyone with the link can join. Otherwise, only admins can add
        // people.
        return group.onlyAdminsCanAdd == true || group.joinPolicy != u"open_qr";
    });
    derive(onlyAdminsMentionAll, [](const Group& group) { return group.membersCanMentionAll != true; });
    derive(policy,
           [](const Group& group) { return int(policyNames.indexOf(group.joinPolicy.value_or(QString()))); });
}

QStringList GroupPermissionsModel::policies() {
    return {tr("Anyone with the link"), tr("Admin approval"), tr("Invitations off")};
}

void GroupPermissionsModel::setPolicy(int index) {
    apply(GroupAction::joinPolicy(policyNames.value(index)));
}

void GroupPermissionsModel::apply(const GroupAction& action) {
    changing.begin([this, action] { return conversation->get<ChatChanges>().manage(action); });
}

#include "moc_GroupPermissionsModel.cpp"
