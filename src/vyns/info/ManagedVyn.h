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
    /// The username with its @, or empty.
    Q_PROPERTY(QString handle READ handle)
    Q_PROPERTY(QString bio READ bio)
    Q_PROPERTY(QString photo READ photo)
    /// Whether only its owner can find it.
    Q_PROPERTY(bool hidden READ isHidden)
    /// Whether it has a chat. Without one, it can't have a computer or tasks.
    Q_PROPERTY(bool working READ isWorking)
public:
    /// The agent's account.
    struct Profile {
        QString id;
        std::optional<QString> creatorUserId;
        int userType;
        bool isActive;
        QString displayName;
        std::optional<QString> username;
        std::optional<QString> bio;
        std::optional<QString> avatarUrl;
        /// Who can find the agent: 0 only its owner, 1 anyone, 2 the owner's contacts.
        int visibility;

        bool operator==(const Profile&) const = default;
        /// Returns whether this is an active agent of `owner`. Check this again before each change.
        bool belongs(const QString& owner) const;
        BOOST_DESCRIBE_CLASS(Profile, (),
                             (id, creatorUserId, userType, isActive, displayName, username, bio, avatarUrl,
                              visibility),
                             (), ())
    };

    /// The id of the assistant. The id of its account is `profile.id`.
    QString id;
    /// The id of its direct chat with its owner.
    std::optional<QString> chat;
    /// Whether it is the user's main agent. There is at most one.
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

    /// The API path for changing its account.
    QString path() const;
    /// Returns nothing if it has no chat.
    std::optional<VynIdentity> identity() const;

    /// Loads the user's agents: the main one first, the others sorted by name.
    static Task<std::vector<ManagedVyn>> load(Session session);
};
