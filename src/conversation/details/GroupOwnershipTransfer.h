#pragma once

#include <QString>
#include <boost/describe.hpp>

/// A group that its owner wants to hand over to another member.
struct GroupOwnershipTransfer {
    QString id;
    QString requestedBy;
    QString newOwnerId;
    bool operator==(const GroupOwnershipTransfer&) const = default;
};
BOOST_DESCRIBE_STRUCT(GroupOwnershipTransfer, (), (id, requestedBy, newOwnerId))
