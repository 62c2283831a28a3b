#pragma once

#include "Endpoint.h"
#include "Json.h"
#include "Log.h"

/// For calls of which only the success matters: the reply's body is not read.
struct Acknowledgement {};

/// What the rest of the program needs of the HTTP service.
class SessionNetwork {
public:
    virtual ~SessionNetwork() = default;

    /// The body of a successful reply.
    virtual Task<QByteArray> send(Endpoint endpoint, std::optional<QString> token) = 0;

    /// The reply decoded as a T; as a QByteArray unchanged. A body that doesn't decode is logged under the
    /// request.
    template <class T>
    Task<T> request(Endpoint endpoint, std::optional<QString> token = std::nullopt);
};

/// The one HTTP client of the program. It turns refusals into the errors of `NetworkError.h`, and never
/// repeats a request.
class NetworkClient final : public SessionNetwork {
public:
    NetworkClient();

    Task<QByteArray> send(Endpoint endpoint, std::optional<QString> token) override;

    /// The route without the ids in it, for the log.
    static QString logRoute(const QString& path);

private:
    HttpSession session;
    Log log;
};

template <class T>
Task<T> SessionNetwork::request(Endpoint endpoint, std::optional<QString> token) {
    const auto body = co_await send(std::move(endpoint), std::move(token));
    if constexpr (std::is_same_v<T, QByteArray>)
        co_return body;
    else if constexpr (std::is_same_v<T, Acknowledgement>)
        co_return {};
    else
        co_return decodeJson<T>(body, Keys::snakeCase);
}
