#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <vector>

/// A group that its owner wants to hand over to another member.
struct GroupOwnershipTransfer {
    enum class Response { accept, decline, cancel };

    QString id;
    QString requestedBy;
    QString newOwnerId;
    bool operator==(const GroupOwnershipTransfer&) const = default;

    /// What this user can say to it, in the order in which it is offered.
    std::vector<Response> responses(const QString& user) const;
};
BOOST_DESCRIBE_STRUCT(GroupOwnershipTransfer, (), (id, requestedBy, newOwnerId))
