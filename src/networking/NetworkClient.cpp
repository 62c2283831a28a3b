#include "NetworkClient.h"

#include "IdText.h"
#include "Log.h"
#include "NetworkError.h"

#include <QUuid>

namespace {

const Log apiLog("API");

void logFailure(const QString& attempt, const std::exception& error) {
    apiLog.error("Failed %1 with %2 code %3", attempt, nameOf(error), codeOf(error));
}

struct Problem {
    QString detail;
};
BOOST_DESCRIBE_STRUCT(Problem, (), (detail))

bool isAgentRoute(const QString& path) {
    return path.startsWith("/users/me/agents/");
}
bool isAgentPhoneRoute(const QString& path) {
    return isAgentRoute(path) && path.contains("/phone");
}
bool isVaultRoute(const QString& path) {
    return path == u"/vault-items" || path.startsWith("/vault-items/");
}

std::optional<QString> problemDetail(const QByteArray& body) {
    try {
        return decodeJson<Problem>(body).detail;
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

[[noreturn]] void refuse(const Endpoint& endpoint, int status, const QByteArray& body) {
    const auto& path = endpoint.path;
    const bool posts = endpoint.method == HTTPMethod::post;

    if (status == 401)
        throw NetworkError(NetworkError::Kind::unauthorized);
    if (posts && (path == u"/me/assistants" || path == u"/conversations")) {
        if (status >= 400 && status <= 499)
            throw APIRefusal(status, body);
        throw NetworkError::httpError(status);
    }
    if (isAgentPhoneRoute(path) && (status == 400 || status == 402 || status == 409))
        throw APIRefusal(status, body);
    if (isAgentRoute(path) && endpoint.method == HTTPMethod::put && path.endsWith("/mail") &&
        (status == 400 || status == 409))
        throw APIRefusal(status, body);
    if (status == 403 || status == 404) {
        NetworkError refusal(NetworkError::Kind::unavailable);
        refusal.status = status;
        throw refusal;
    }
    if (status == 503 && posts && path.startsWith("/vyn/conversations/") && path.endsWith("/chat"))
        if (const auto failure = VynDeliveryFailure::parse(body))
            throw *failure;
    if (isVaultRoute(path) || (status >= 502 && status <= 504))
        throw NetworkError::httpError(status);
    if (const auto detail = problemDetail(body))
        throw NetworkError::serverError(*detail);
    throw NetworkError::httpError(status);
}

} // namespace

void NetworkReply::report(const JsonFailure& failure) const {
    logFailure(attempt, failure);
}

QString NetworkClient::logRoute(const QString& path) {
    static const std::pair<QString, QString> templates[] = {
        {"/contacts/links/", "contacts/links/{token}"},
        {"/conversations/join/", "conversations/join/{code}"},
        {"/users/by-username/", "users/by-username/{username}"},
        {"/users/public/", "users/public/{username}"},
        {"/auth/qr/status/", "auth/qr/status/{id}"},
    };
    for (const auto& [prefix, route] : templates)
        if (path.startsWith(prefix))
            return route;

    auto pieces = path.split('/', Qt::SkipEmptyParts);
    for (auto& piece : pieces)
        if (isID(piece))
            piece = "{id}";
    return pieces.join('/');
}

Task<NetworkReply> NetworkClient::send(Endpoint endpoint, std::optional<QString> token) {
    auto request = endpoint.urlRequest(token);
    if (endpoint.method == HTTPMethod::post &&
        (endpoint.path == u"/sandboxes" || endpoint.path.startsWith("/sandboxes/")))
        request.timeout = std::chrono::seconds(180);

    const auto attempt = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    apiLog.info("Starting %1 attempt %2", logRoute(endpoint.path), attempt);
    try {
        const auto response = co_await session.send(std::move(request));
        apiLog.info("HTTP %1 for %2", response.status, attempt);
        if (response.status < 200 || response.status > 299)
            refuse(endpoint, response.status, response.body);
        if (!endpoint.downloadTo.isEmpty() && response.status != 200)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        co_return NetworkReply{response.body, attempt};
    } catch (const std::exception& error) {
        logFailure(attempt, error);
        throw;
    }
}
