#pragma once

#include "Session.h"
#include "VynRequest.h"

struct VynContact;

/// The open contact requests of one of the user's agents, as they were loaded.
struct VynRequests {
    enum class Action { approve, decline, withdraw };

    /// The id of the agent's owner.
    QString owner;
    QString vyn;
    /// The received requests come first.
    std::vector<VynRequest> items;
    bool canWithdraw = false;

    bool operator==(const VynRequests&) const = default;

    bool isReceived(const VynRequest& request) const { return request.vynUserId == vyn; }
    bool canAnswer(const VynRequest& request) const;
    bool canBlock(const VynRequest& request) const;
    /// Whether the agent can invite this contact: they aren't connected or blocked, and there is no open
    /// request.
    bool canInvite(const VynContact& contact) const;

    static Task<VynRequests> load(QString vyn, Session session);
    // Reload the requests after these actions, even if they throw.
    static Task<> respond(VynRequests known, QString request, Action action, Session session);
    static Task<> invite(VynRequests known, VynContact contact, Session session);
    static Task<> blockSender(VynRequests known, QString request, Session session);

private:
    /// Throws if the request doesn't exist, or if the requests belong to another user.
    const VynRequest& find(const QString& request, const Session& session) const;
};
