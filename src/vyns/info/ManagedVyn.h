#pragma once

#include "VynProfile.h"

#include <QtQml/qqmlregistration.h>

/// An agent that the user has made and owns.
struct ManagedVyn {
    Q_GADGET
    QML_VALUE_TYPE(managedVyn)
    Q_PROPERTY(QString id MEMBER id)
    Q_PROPERTY(bool main MEMBER main)
    Q_PROPERTY(QString account READ account)
    Q_PROPERTY(QString name READ name)
    Q_PROPERTY(QString username READ username)
    /// With its @; empty for none.
    Q_PROPERTY(QString handle READ handle)
    Q_PROPERTY(QString bio READ bio)
    Q_PROPERTY(QString photo READ photo)
    /// Nobody but its owner finds it.
    Q_PROPERTY(bool hidden READ isHidden)
    /// It has a chat, and so a computer and tasks.
    Q_PROPERTY(bool working READ isWorking)
public:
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

    QString account() const { return profile.id; }
    QString name() const { return profile.displayName; }
    QString username() const { return profile.username.value_or(QString()); }
    QString handle() const { return username().isEmpty() ? QString() : '@' + username(); }
    QString bio() const { return profile.bio.value_or(QString()); }
    QString photo() const { return profile.avatarUrl.value_or(QString()); }
    bool isHidden() const { return profile.visibility == 0; }
    bool isWorking() const { return identity().has_value(); }

    /// Where its account is changed.
    QString path() const;
    /// None while it has no chat.
    std::optional<VynIdentity> identity() const;

    /// The main one first, the others by name.
    static Task<std::vector<ManagedVyn>> load(Session session);
};
