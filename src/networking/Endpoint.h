#pragma once

#include "Http.h"

#include <QByteArray>

class MultipartUpload;

enum class HTTPMethod { get, post, put, patch, delete_ };

/// "GET", "POST" and so on.
QByteArray rawValue(HTTPMethod method);

/// Headers and query parameters by name.
using Parameters = std::map<QString, QString>;

/// A request to the service: where it goes, what it carries, and whether it needs the account's access token.
struct Endpoint {
    /// The route below the service's base address, such as "/users/me/profile".
    QString path;
    HTTPMethod method = HTTPMethod::get;
    std::optional<QByteArray> body;
    std::optional<Parameters> headers =
        Parameters{{"Content-Type", "application/json"}, {"platform", "macos"}};
    std::optional<Parameters> queryParameters;
    bool requiresAuth = true;

    /// The file that the response body is saved to. If empty, the body is returned instead.
    QString downloadTo;
    /// Uploaded instead of `body`, with progress reports.
    std::shared_ptr<const MultipartUpload> uploadFile;

    /// Throws `NetworkError` if the URL is invalid.
    HttpRequest urlRequest(const std::optional<QString>& token) const;
};

/// Escapes an id for use as a segment of a path, so that it can't change the route.
QString pathSegment(const QString& id);
