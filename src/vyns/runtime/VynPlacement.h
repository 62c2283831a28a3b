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
    /// A computer in the cloud is there for it, but it is still bound to the one that it leaves.
    struct Preparing {
        QUuid sandbox;
        VynConnection left;
        bool operator==(const Preparing&) const = default;
    };
    /// On a person's computer.
    struct Local {
        VynConnection connection;
        /// As the service wrote it.
        std::optional<QString> boundAt;
        bool operator==(const Local&) const = default;
    };

    std::variant<Cloud, Preparing, Local> place;

    /// None for an agent that can't be moved.
    static std::optional<VynPlacement> of(const VynProfile& profile);

    /// A move from here leads to this computer, not to the cloud.
    bool movesHere() const { return std::holds_alternative<Cloud>(place); }
    /// Binds the agent to that computer in the cloud, unless it has been moved meanwhile. Throws where no way
    /// leads there.
    APIRequest selectCloud(const QUuid& sandbox) const;

    bool operator==(const VynPlacement&) const = default;
};
