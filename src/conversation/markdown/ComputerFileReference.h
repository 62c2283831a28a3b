#pragma once

#include <QString>
#include <optional>

/// A link in an agent's reply that names a file on the agent's computer.
struct ComputerFileReference {
    QString path;
    /// The link's text.
    QString label;
    bool operator==(const ComputerFileReference&) const = default;

    /// Returns nothing if the link's destination isn't a file path.
    static std::optional<QString> pathFrom(const QString& destination);
};
