#pragma once

#include <QString>
#include <optional>

class QJsonObject;
struct VynProfile;

/// Which runtime client of the account is a given agent's.
struct VynConnection {
    /// The agent's name on its computer.
    QString name;
    QString machine;
    /// The agent's primary conversation.
    QString chat;
    /// The agent's assistant id.
    QString setup;

    /// None for an agent that runs on no person's computer.
    static std::optional<VynConnection> current(const VynProfile& profile);
    /// The one that an agent on its way to the cloud has left.
    static std::optional<VynConnection> previous(const VynProfile& profile);

    bool matches(const QJsonObject& agent) const;
    bool operator==(const VynConnection&) const = default;
};
