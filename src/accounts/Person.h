#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>

/// A person or an agent, as described by the service.
struct Person {
    /// The relationship of the signed-in account to this person: "connected", "request_pending",
    /// "incoming_request", "blocked" or "not_available".
    struct Relationship {
        QString status;
        bool operator==(const Relationship&) const = default;
        BOOST_DESCRIBE_CLASS(Relationship, (), (status), (), ())
    };

    QString id;
    std::optional<QString> displayName;
    std::optional<QString> username;
    std::optional<QString> avatarUrl;
    std::optional<QString> kind;
    /// 1 for an agent.
    std::optional<int> userType;
    std::optional<QString> bio;
    std::optional<QString> creatorDisplayName;
    std::optional<Relationship> relationship;

    bool operator==(const Person&) const = default;

    /// The display name, the username, or "Unknown".
    QString name() const;
    /// Whether this is an agent.
    bool showsVynBadge() const { return userType == 1 || kind == u"agent" || kind == u"ai_resident"; }
};
BOOST_DESCRIBE_STRUCT(Person, (),
                      (id, displayName, username, avatarUrl, kind, userType, bio, creatorDisplayName,
                       relationship))
