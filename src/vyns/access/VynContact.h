#pragma once

#include "ContactPreferences.h"
#include "ManagedVyn.h"

/// An account that one of the user's agents has to do with, or could get to know.
struct VynContact {
    enum class Change { block, unblock, disconnect };

    /// The agent's account, and that of its owner.
    QString account;
    QString owner;
    bool connected;
    /// By the agent. It may be connected all the same.
    bool blocked;
    ContactPreferencesPage::Row::Peer peer;
    /// The owner can change its preferences.
    bool canEdit;
    ContactPreferences preferences;
    /// What a search looks through, folded: the name, and the username with its @.
    QString searched;

    bool operator==(const VynContact&) const = default;

    const QString& id() const { return peer.userId; }
    QString name() const;
    /// With its @; empty for an account that has none, and for one that is not available.
    QString handle() const;
    /// Not so the agent's owner, and what the agent has made itself.
    bool manageable() const;
    /// It is another agent of the same user.
    bool sameCreator() const;

    /// In the order of their names.
    static Task<std::vector<VynContact>> load(ManagedVyn vyn, Session session);
    /// Load the contacts again afterwards, whatever came of it.
    static Task<> apply(VynContact contact, Change change, Session session);
};
