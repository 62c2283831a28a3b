#pragma once

#include <QJsonValue>
#include <QString>
#include <optional>

/// An action that an artifact's page has posted, and that will be sent to the chat.
struct ArtifactSubmission {
    /// Returns nothing if `message` isn't a complete action.
    static std::optional<ArtifactSubmission> from(const QJsonObject& message);

    /// The data as readable text.
    QString details() const;

    /// Identifies the action for the service if it is sent again.
    QString requestID;
    /// The page's own id for the action, which is part of the reply.
    QString id;
    QString name;
    QJsonValue data;
};
