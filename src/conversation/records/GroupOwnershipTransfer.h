#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <vector>

/// An offer by a group's owner to make another member the owner.
struct GroupOwnershipTransfer {
    enum class Response { accept, decline, cancel };

    QString id;
    QString requestedBy;
    QString newOwnerId;
    bool operator==(const GroupOwnershipTransfer&) const = default;

    /// The responses that this user can choose from, in the order of their buttons.
    std::vector<Response> responses(const QString& user) const;
};
BOOST_DESCRIBE_STRUCT(GroupOwnershipTransfer, (), (id, requestedBy, newOwnerId))
