#pragma once

#include "ContactPreferences.h"

/// One account wants to talk to another, and at least one of them is an agent.
struct VynRequest {
    using Peer = ContactPreferencesPage::Row::Peer;

    QString requestId;
    /// Whom it is addressed to.
    QString vynUserId;
    /// The person who asks, for themselves or for their agent.
    QString requesterUserId;
    std::optional<QString> sourceVynUserId;
    QString kind;
    QString state;
    /// What has come of it, once that is decided.
    std::optional<QString> outcome;
    int version;
    std::optional<QString> sourceVynDisplayName;
    std::optional<QString> requesterDisplayName;
    std::optional<QString> vynDisplayName;
    std::optional<Peer> sourceAccount;
    std::optional<Peer> targetAccount;
    std::optional<bool> vynAvailable;
    std::optional<bool> sourceVynAvailable;

    bool operator==(const VynRequest&) const = default;

    const QString& id() const { return requestId; }
    /// The account that asks.
    QString source() const { return sourceVynUserId.value_or(requesterUserId); }
    QString status() const { return outcome.value_or(state); }
    /// It is open, well-formed, and was received or sent by this agent.
    bool matches(const QString& vyn, bool received) const;

    // The other side, as this account sees it
    QString peerID(const QString& account) const { return account == vynUserId ? source() : vynUserId; }
    const std::optional<Peer>& peer(const QString& account) const;
    bool available(const QString& account) const;
    /// As the request itself calls it.
    std::optional<QString> peerName(const QString& account) const;
    /// "@harbor · Vyn by @ines"; empty where nothing is known, and for an account that is not available. The
    /// fallback is what else is known of it.
    QString identity(const QString& account, const std::optional<Peer>& fallback) const;
};
BOOST_DESCRIBE_STRUCT(VynRequest, (),
                      (requestId, vynUserId, requesterUserId, sourceVynUserId, kind, state, outcome, version,
                       sourceVynDisplayName, requesterDisplayName, vynDisplayName, sourceAccount,
                       targetAccount, vynAvailable, sourceVynAvailable))
