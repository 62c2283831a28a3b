#pragma once

#include <QJsonValue>
#include <QString>
#include <optional>

/// An action that an artifact's page has posted, on its way into the chat.
struct ArtifactSubmission {
    /// None when the page's message is no such action, or lacks something.
    static std::optional<ArtifactSubmission> from(const QJsonObject& message);

    /// The data, as a person reads it.
    QString details() const;

    /// The service knows the action by it when it is sent again.
    QString requestID;
    /// The page's own name for it, which the answer carries back.
    QString id;
    QString name;
    QJsonValue data;
};
