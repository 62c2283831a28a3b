#pragma once

#include "Endpoint.h"

#include <QJsonObject>

/// The general request to the service, which builders all over the program make. Its own steps return a
/// changed copy.
struct APIRequest : Endpoint {
    APIRequest(const QString& path, HTTPMethod method,
               std::optional<Parameters> queryParameters = std::nullopt);

    APIRequest json(const QJsonObject& object) const;
    /// For small data: the whole body lies in memory.
    APIRequest multipart(const QString& name, const QString& mime, const QByteArray& data) const;
    /// Copies the file into a prepared body: call it away from the main thread.
    APIRequest uploading(const QString& file, const std::optional<QString>& mime,
                         std::function<void(qint64 sent, qint64 total)> progress = {}) const;
};
