#pragma once

#include "Endpoint.h"

#include <QJsonObject>

/// A request to the service. Features build one of these; its functions return a modified copy.
struct APIRequest : Endpoint {
    APIRequest(const QString& path, HTTPMethod method,
               std::optional<Parameters> queryParameters = std::nullopt);

    APIRequest json(const QJsonObject& object) const;
    /// For small data only: the whole body is kept in memory.
    APIRequest multipart(const QString& name, const QString& mime, const QByteArray& data) const;
    /// Copies the file into a new upload body, so call it in a background thread.
    APIRequest uploading(const QString& file, const std::optional<QString>& mime,
                         std::function<void(qint64 sent, qint64 total)> progress = {}) const;
};
