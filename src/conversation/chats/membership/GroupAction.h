#pragma once

#include "APIRequest.h"
#include "GroupOwnershipTransfer.h"

struct ChatDetails;

/// A change to a group by somebody who runs it, or an answer to the offer to own it.
struct GroupAction {
    enum class Kind { transfer, respond, role, remove, sending, adding, everyone, joinPolicy };

    Kind kind;
    /// The member whom it is about, or the policy.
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
    /// Only admins can send.
    static GroupAction sending(bool onlyAdmins) { return {Kind::sending, {}, onlyAdmins}; }
    /// Only admins can add people.
    static GroupAction adding(bool onlyAdmins) { return {Kind::adding, {}, onlyAdmins}; }
    /// Members can mention everyone.
    static GroupAction everyone(bool allowed) { return {Kind::everyone, {}, allowed}; }
    /// See `ChatDetails::Details`.
    static GroupAction joinPolicy(const QString& policy) { return {Kind::joinPolicy, policy}; }

    bool operator==(const GroupAction&) const = default;

    /// Throws `NetworkError` when the account can't do that.
    APIRequest request(const ChatDetails& details, const QString& account) const;
    /// Whether the group is now as the action makes it.
    bool holds(const ChatDetails& details) const;

private:
    bool isAllowed(const ChatDetails& details, const QString& account) const;
};
