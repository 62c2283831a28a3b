#pragma once

#include "VynConnection.h"

#include <QUuid>
#include <variant>

struct APIRequest;

/// Where an agent runs.
struct VynPlacement {
    struct Cloud {
        QUuid sandbox;
        bool operator==(const Cloud&) const = default;
    };
    /// The agent has left a person's computer, but isn't bound to its cloud computer yet.
    struct Preparing {
        QUuid sandbox;
        VynConnection left;
        bool operator==(const Preparing&) const = default;
    };
    /// On a person's computer.
    struct Local {
        VynConnection connection;
        /// Unchanged as the service has sent it, because requests send it back.
        std::optional<QString> boundAt;
        bool operator==(const Local&) const = default;
    };

    std::variant<Cloud, Preparing, Local> place;

    /// Returns nothing if the agent can't be moved.
    static std::optional<VynPlacement> of(const VynProfile& profile);

    /// Whether a move from here leads to this computer instead of the cloud.
    bool movesHere() const { return std::holds_alternative<Cloud>(place); }
    /// Returns the request that binds the agent to this cloud computer. The service refuses it if the agent
    /// has been moved in the meantime. Throws if there is no way from here to the cloud.
    APIRequest selectCloud(const QUuid& sandbox) const;

    bool operator==(const VynPlacement&) const = default;
};
