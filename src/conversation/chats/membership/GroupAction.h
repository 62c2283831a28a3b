#pragma once

#include "APIRequest.h"
#include "GroupOwnershipTransfer.h"

struct ChatDetails;

/// A change to a group by its owner or an admin, or a response to an offer to become its owner.
struct GroupAction {
    enum class Kind { transfer, respond, role, remove, sending, adding, everyone, joinPolicy };

    Kind kind;
    /// The id of the affected member, or the join policy.
    QString value;
    bool on = false;
    std::optional<GroupOwnershipTransfer> offer;
    GroupOwnershipTransfer::Response response = GroupOwnershipTransfer::Response::accept;

    static GroupAction transfer(const QString& newOwner) { return {Kind::transfer, newOwner}; }
    static GroupAction respond(const GroupOwnershipTransfer& offer,
                               GroupOwnershipTransfer::Response response) {
        return {Kind::respond, {}, false, offer, response};
    }
    static GroupAction role(const QString& user, bool admin) { return {Kind::role, user, admin}; }
    static GroupAction remove(const QString& user) { return {Kind::remove, user}; }
    /// If true, only admins can send messages.
    static GroupAction sending(bool onlyAdmins) { return {Kind::sending, {}, onlyAdmins}; }
    /// If true, only admins can add people.
    static GroupAction adding(bool onlyAdmins) { return {Kind::adding, {}, onlyAdmins}; }
    /// If true, members can mention everyone.
    static GroupAction everyone(bool allowed) { return {Kind::everyone, {}, allowed}; }
    /// See `ChatDetails::Details`.
    static GroupAction joinPolicy(const QString& policy) { return {Kind::joinPolicy, policy}; }

    bool operator==(const GroupAction&) const = default;

    /// Throws `NetworkError` if the account isn't allowed to do this.
    APIRequest request(const ChatDetails& details, const QString& account) const;
    /// Whether the details already contain the change.
    bool isIncludedIn(const ChatDetails& details) const;

private:
    bool isAllowed(const ChatDetails& details, const QString& account) const;
};
