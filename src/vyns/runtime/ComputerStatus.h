#pragma once

#include "RuntimeSnapshot.h"
#include "VynConnection.h"

/// Whether an agent's computer is online, and what runs there.
struct ComputerStatus {
    ComputerStatus(const VynConnection& connection, const QJsonArray& agents);

    /// Whether the agent may switch to the engine.
    bool permits(VynRuntime engine) const;

    bool online = false;
    /// The id of the runtime client. Like `hostname` and `runtime`, it is only present if exactly one client
    /// matches.
    std::optional<QString> client;
    std::optional<QString> hostname;
    std::optional<RuntimeSnapshot> runtime;

    bool operator==(const ComputerStatus&) const = default;
};
