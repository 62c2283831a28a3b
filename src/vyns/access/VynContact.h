#pragma once

#include "ContactPreferences.h"
#include "ManagedVyn.h"

/// An account that one of the user's agents is connected with, has blocked, or could invite.
struct VynContact {
    enum class Change { block, unblock, disconnect };

    /// The ids of the agent's account and of its owner.
    QString account;
    QString owner;
    bool connected;
    /// Whether the agent has blocked the account, which may still be connected.
    bool blocked;
    ContactPreferencesPage::Row::Peer peer;
    /// Whether the owner can change `preferences`.
    bool canEdit;
    ContactPreferences preferences;
    /// The folded text for searches: the name, and the username with its @.
    QString searched;

    bool operator==(const VynContact&) const = default;

    const QString& id() const { return peer.userId; }
    QString name() const;
    /// The username with its @; empty if there is none or if the account isn't available.
    QString handle() const;
    /// Whether the account can be invited, blocked or disconnected. The agent's owner and accounts that the
    /// agent has created can't.
    bool manageable() const;
    /// Whether it is another agent of the same user.
    bool sameCreator() const;

    /// Loads the agent's contacts and the accounts that it could invite, sorted by name.
    static Task<std::vector<VynContact>> load(ManagedVyn vyn, Session session);
    /// Reload the contacts afterwards, even if this throws.
    static Task<> apply(VynContact contact, Change change, Session session);
};
