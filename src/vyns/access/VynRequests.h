#pragma once

#include "Session.h"
#include "VynRequest.h"

struct VynContact;

/// The open requests of one of the user's agents, as they were loaded.
struct VynRequests {
    enum class Action { approve, decline, withdraw };

    /// The agent's owner.
    QString owner;
    QString vyn;
    /// The received ones first.
    std::vector<VynRequest> items;
    bool canWithdraw = false;

    bool operator==(const VynRequests&) const = default;

    bool isReceived(const VynRequest& request) const { return request.vynUserId == vyn; }
    bool canAnswer(const VynRequest& request) const;
    bool canBlock(const VynRequest& request) const;
    /// Nothing stands between the two yet, no request either.
    bool canInvite(const VynContact& contact) const;

    static Task<VynRequests> load(QString vyn, Session session);
    // Load them again afterwards, whatever came of it.
    static Task<> respond(VynRequests known, QString request, Action action, Session session);
    static Task<> invite(VynRequests known, VynContact contact, Session session);
    static Task<> blockSender(VynRequests known, QString request, Session session);

private:
    /// Throws when it has gone, or the requests are another user's.
    const VynRequest& find(const QString& request, const Session& session) const;
};
