#include "GroupMembersModel.h"

#include "Membership.h"

#include <algorithm>

namespace {

QString roleLabel(const QString& role) {
    if (role == u"member")
        return {};
    auto words = role.toLower().split(' ');
    for (auto& word : words)
        word = word.left(1).toUpper() + word.mid(1);
    return words.join(' ');
}

} // namespace

void GroupMembersModel::update() {
    std::vector<Row> list;
    change.observe([&] { list = members(); });
    managed = std::ranges::any_of(list, [](const Row& row) { return !row.changes.empty(); });
    rows.set(std::move(list));
}

std::vector<GroupMembersModel::Row> GroupMembersModel::members() const {
    std::vector<Row> list;
    const auto& details = conversation->membership.details.value();
    for (const auto& member : conversation->membership.members()) {
        if (!member.user || member.user->id != member.userId)
            continue;
        const auto& person = *member.user;
        list.push_back({.userId = member.userId,
                        .name = person.name(),
                        .url = person.avatarUrl.value_or(QString()),
                        .showsVynBadge = person.showsVynBadge(),
                        .role = roleLabel(member.role),
                        .subject = ProfileSubject::of(person),
                        .changes = GroupMemberChange::all(*details, conversation->accountID(), person,
                                                          conversation->chat)});
    }
    // Moves the owner to the top, in case the service hasn't done so.
    const auto& owner = details && details->metadata ? details->metadata->ownerId : std::nullopt;
    std::ranges::stable_partition(list, [&](const Row& row) { return row.userId == owner; });
    return list;
}

#include "moc_GroupMembersModel.cpp"
