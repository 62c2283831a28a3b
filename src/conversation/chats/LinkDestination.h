#pragma once

#include "Invitation.h"

#include <QUrl>
#include <QUuid>
#include <variant>

/// The contact or group to which a web link of the service leads inside the program.
struct LinkDestination {
    /// An invitation to a group, by its id.
    struct PrivateGroup {
        QUuid invitation;
        bool operator==(const PrivateGroup&) const = default;
    };

    std::variant<Invitation, PrivateGroup> place;
    bool operator==(const LinkDestination&) const = default;

    /// None for every other address.
    static std::optional<LinkDestination> of(const QUrl& link);
};
