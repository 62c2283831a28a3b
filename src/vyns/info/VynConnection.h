#pragma once

#include <QString>
#include <optional>

class QJsonObject;
struct VynProfile;

/// Identifies the runtime client of an agent among those of the account.
struct VynConnection {
    /// The agent's name on its computer.
    QString name;
    QString machine;
    /// The agent's primary conversation.
    QString chat;
    /// The agent's assistant id.
    QString setup;

    /// Returns nothing if the agent doesn't run on a person's computer.
    static std::optional<VynConnection> current(const VynProfile& profile);
    /// Returns the connection of an agent that is being moved to the cloud, from before the move.
    static std::optional<VynConnection> previous(const VynProfile& profile);

    bool matches(const QJsonObject& agent) const;
    bool operator==(const VynConnection&) const = default;
};
