#pragma once

#include "Conversation.h"
#include "Follower.h"
#include "GroupMemberChange.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The members of a group, in the service's order.
class GroupMembersModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString userId;
        QString name;
        QString url;
        bool showsVynBadge = false;
        /// Empty for a plain member.
        QString role;
        ProfileSubject subject;
        /// What the user can do to this member.
        std::vector<GroupMemberChange> changes;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::userId>;

    // It stays as it is.
    OBSERVED(Conversation*, room)
    ROWS(Rows, rows)
    /// The user can do something to at least one of them.
    DERIVED(bool, managed)

protected:
    void begin() override { update(); }

private:
    void update();
    std::vector<Row> members() const;

    Follower change{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(GroupMembersModel::Row, (), (userId, name, url, showsVynBadge, role, subject, changes))
