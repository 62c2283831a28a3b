#pragma once

#include "Invitation.h"

#include <QUrl>
#include <QUuid>
#include <variant>

/// The contact or group inside the program that a web link of the service leads to.
struct LinkDestination {
    /// An invitation to a group, by its id.
    struct PrivateGroup {
        QUuid invitation;
        bool operator==(const PrivateGroup&) const = default;
    };

    std::variant<Invitation, PrivateGroup> place;
    bool operator==(const LinkDestination&) const = default;

    /// Returns nothing for other links.
    static std::optional<LinkDestination> of(const QUrl& link);
};
