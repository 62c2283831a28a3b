#include "AuthEndpoint.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace {

Endpoint post(const QString& path, const QJsonObject& body) {
    return {.path = path,
            .method = HTTPMethod::post,
            .body = QJsonDocument(body).toJson(QJsonDocument::Compact),
            .requiresAuth = false};
}

} // namespace

namespace AuthEndpoint {

Endpoint requestCode(const QString& email) {
    return post("/auth/email-code/request", {{"email", email}});
}

Endpoint login(const QString& email, const QString& code) {
    return post("/auth/email-code/login", {{"email", email}, {"code", code}});
}

Endpoint refreshToken(const QString& token) {
    return post("/auth/refresh", {{"refresh_token", token}});
}

Endpoint qrStart() {
    return {.path = "/auth/qr/init", .method = HTTPMethod::post, .requiresAuth = false};
}

Endpoint qrStatus(const QString& id) {
    return {.path = "/auth/qr/status/" + id, .requiresAuth = false};
}

Endpoint me() {
    return {.path = "/auth/me"};
}

} // namespace AuthEndpoint
