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

    /// Receives the reply's body; empty when the caller wants the reply itself.
    QString downloadTo;
    /// Sent as the body in place of `body`, with its progress reported.
    std::shared_ptr<const MultipartUpload> uploadFile;

    /// Throws `NetworkError` when no address can be formed.
    HttpRequest urlRequest(const std::optional<QString>& token) const;
};

/// One piece of a path: whatever the id holds, it can't change the route.
QString pathSegment(const QString& id);
