#include "Endpoint.h"

#include "Hosts.h"
#include "MultipartUpload.h"
#include "NetworkError.h"

#include <QUrlQuery>

QByteArray rawValue(HTTPMethod method) {
    switch (method) {
    case HTTPMethod::get:
        return "GET";
    case HTTPMethod::post:
        return "POST";
    case HTTPMethod::put:
        return "PUT";
    case HTTPMethod::patch:
        return "PATCH";
    case HTTPMethod::delete_:
        return "DELETE";
    }
    return {};
}

QString pathSegment(const QString& id) {
    return QString::fromLatin1(QUrl::toPercentEncoding(id, "!$&'()*+,;=:@"));
}

/// Percent-encoding doesn't change an id that is empty or made of dots. Such an id would lead to another
/// route: `/users/../posts` is `/posts`.
static bool keepsItsRoute(const QString& path) {
    const auto segments = path.split('/').sliced(1);
    return segments == QStringList{""} ||
           !(segments.contains("") || segments.contains(".") || segments.contains(".."));
}

HttpRequest Endpoint::urlRequest(const std::optional<QString>& token) const {
    const auto route = path.startsWith('/') ? path : '/' + path;
    if (!keepsItsRoute(route))
        throw NetworkError(NetworkError::Kind::invalidURL);

    QUrl url("https://" + Hosts::current().api);
    // TolerantMode keeps the escapes that are already in the path, and escapes everything else that needs it.
    url.setPath("/api/v1" + route, QUrl::TolerantMode);
    if (queryParameters && !queryParameters->empty()) {
        QStringList items;
        for (const auto& [name, value] : *queryParameters)
            items += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value);
        url.setQuery(items.join('&'), QUrl::StrictMode);
    }
    if (!url.isValid() || url.host().isEmpty())
        throw NetworkError(NetworkError::Kind::invalidURL);

    HttpRequest request{.url = url,
                        .method = rawValue(method),
                        .headers = headers.value_or(Parameters()),
                        .body = body,
                        .downloadTo = downloadTo};
    if (uploadFile) {
        request.body = uploadFile->header;
        request.uploadFile = uploadFile->file();
        request.uploadEnd = uploadFile->footer;
        request.progress = uploadFile->progress;
    }
    if (requiresAuth && token)
        request.headers["Authorization"] = "Bearer " + *token;
    return request;
}
