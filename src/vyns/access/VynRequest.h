#pragma once

#include "ContactPreferences.h"

/// A contact request between two accounts, at least one of which is an agent.
struct VynRequest {
    using Peer = ContactPreferencesPage::Row::Peer;

    QString requestId;
    /// The id of the account that receives the request.
    QString vynUserId;
    /// The id of the person who sends the request, for themselves or for their agent.
    QString requesterUserId;
    std::optional<QString> sourceVynUserId;
    QString kind;
    QString state;
    /// The result, such as "approved", once the request is closed.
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
    /// The id of the account that sends the request: an agent or a person.
    QString source() const { return sourceVynUserId.value_or(requesterUserId); }
    QString status() const { return outcome.value_or(state); }
    /// Whether the request is open, well-formed, and was received or sent by this agent.
    bool matches(const QString& vyn, bool received) const;

    // The account at the other end of the request, as seen from `account`
    QString peerID(const QString& account) const { return account == vynUserId ? source() : vynUserId; }
    const std::optional<Peer>& peer(const QString& account) const;
    bool available(const QString& account) const;
    /// The name of the other account, as the request itself contains it.
    std::optional<QString> peerName(const QString& account) const;
    /// Describes the other account, for example as "@harbor · Vyn by @ines". Empty if nothing is known or if
    /// the account isn't available. `fallback` provides what is missing in the request.
    QString identity(const QString& account, const std::optional<Peer>& fallback) const;
};
BOOST_DESCRIBE_STRUCT(VynRequest, (),
                      (requestId, vynUserId, requesterUserId, sourceVynUserId, kind, state, outcome, version,
                       sourceVynDisplayName, requesterDisplayName, vynDisplayName, sourceAccount,
                       targetAccount, vynAvailable, sourceVynAvailable))
