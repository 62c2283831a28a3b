#pragma once

#include "VynProfile.h"

/// An agent that the user has made and owns.
struct ManagedVyn {
    /// Its account.
    struct Profile {
        QString id;
        std::optional<QString> creatorUserId;
        int userType;
        bool isActive;
        QString displayName;
        std::optional<QString> username;
        std::optional<QString> bio;
        std::optional<QString> avatarUrl;
        /// Who finds it: 0 only its owner, 2 the owner's contacts, 1 anyone.
        int visibility;

        bool operator==(const Profile&) const = default;
        /// Asked again before anything is done to the agent.
        bool belongs(const QString& owner) const;
        BOOST_DESCRIBE_CLASS(Profile, (),
                             (id, creatorUserId, userType, isActive, displayName, username, bio, avatarUrl,
                              visibility),
                             (), ())
    };

    /// Its assistant id.
    QString id;
    /// Its direct chat with its owner.
    std::optional<QString> chat;
    /// The user's main agent. There is one at the most.
    bool main = false;
    Profile profile;

    bool operator==(const ManagedVyn&) const = default;

    /// Where its account is changed.
    QString path() const;
    /// None while it has no chat.
    std::optional<VynIdentity> identity() const;

    /// The main one first, the others by name.
    static Task<std::vector<ManagedVyn>> load(MacSession session);
};
