#pragma once

#include "Conversation.h"
#include "DeferredObserver.h"
#include "GroupMemberChange.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The members of a group: first the owner, then the others in the service's order.
class GroupMembersModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString userId;
        QString name;
        QString url;
        bool showsVynBadge = false;
        /// Empty for normal members.
        QString role;
        ProfileSubject subject;
        /// The changes that the user can make to this member.
        std::vector<GroupMemberChange> changes;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::userId>;

    // Set only once.
    OBSERVED(Conversation*, conversation)
    ROWS(Rows, rows)
    /// The user can change at least one of the members.
    DERIVED(bool, managed)

protected:
    void begin() override { update(); }

private:
    void update();
    std::vector<Row> members() const;

    DeferredObserver change{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(GroupMembersModel::Row, (), (userId, name, url, showsVynBadge, role, subject, changes))
