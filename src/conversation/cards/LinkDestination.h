#pragma once

#include "Invitation.h"

#include <QUrl>
#include <QUuid>
#include <variant>

/// What a web link of the service leads to inside the program.
struct LinkDestination {
    /// Somebody's public profile.
    struct Profile {
        QString username;
        bool operator==(const Profile&) const = default;
    };
    /// An invitation to a group, by its id.
    struct PrivateGroup {
        QUuid invitation;
        bool operator==(const PrivateGroup&) const = default;
    };

    std::variant<Profile, Invitation, PrivateGroup> place;
    bool operator==(const LinkDestination&) const = default;

    /// None for every other address.
    static std::optional<LinkDestination> of(const QUrl& link);
};
