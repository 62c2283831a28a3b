#pragma once

#include "RuntimeSnapshot.h"

class QJsonArray;

/// Which runtime client of the account is a given agent's.
struct VynConnection {
    /// The agent's name on its computer.
    QString name;
    QString machine;
    /// The agent's primary conversation.
    QString chat;
    /// The agent's assistant id.
    QString setup;

    bool connected(const QJsonArray& agents) const;
    bool matches(const QJsonObject& agent) const;
    bool operator==(const VynConnection&) const = default;
};

/// Whether an agent's computer is online, and what runs there.
struct ComputerStatus {
    ComputerStatus(const VynConnection& connection, const QJsonArray& agents);

    /// Whether the agent may switch to the engine.
    bool permits(VynRuntime engine) const;

    bool online = false;
    /// The runtime client's id; with `hostname` and `runtime` only when exactly one client matches.
    std::optional<QString> client;
    std::optional<QString> hostname;
    std::optional<RuntimeSnapshot> runtime;

    bool operator==(const ComputerStatus&) const = default;
};
