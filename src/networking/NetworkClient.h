#pragma once

#include "Endpoint.h"
#include "Json.h"
#include "Worker.h"

/// The result of requests whose response body isn't needed.
struct Acknowledgement {};

/// A successful response, with the name of its request in the log.
struct NetworkReply {
    QByteArray body;
    QString attempt;

    /// Decodes the body as a T, or returns it unchanged as a QByteArray. A body that can't be decoded is
    /// logged with the name of the request.
    template <class T>
    T as() const;

private:
    void report(const JsonFailure& failure) const;
};

/// Decodes the response as a T. Long ones are decoded in a background thread, so that the window doesn't
/// freeze.
template <class T>
Task<T> decoded(NetworkReply reply) {
    constexpr int longBody = 16'000;
    if (reply.body.size() < longBody)
        co_return reply.as<T>();
    co_return co_await inBackground([reply] { return reply.as<T>(); });
}

/// Sends HTTP requests to the service.
class SessionNetwork {
public:
    virtual ~SessionNetwork() = default;

    virtual Task<NetworkReply> send(Endpoint endpoint, std::optional<QString> token) = 0;

    template <class T>
    Task<T> request(Endpoint endpoint, std::optional<QString> token = std::nullopt) {
        co_return co_await decoded<T>(co_await send(std::move(endpoint), std::move(token)));
    }
};

/// The program's only HTTP client. It turns error responses into the exceptions of `NetworkError.h`, and
/// never retries a request.
class NetworkClient final : public SessionNetwork {
public:
    Task<NetworkReply> send(Endpoint endpoint, std::optional<QString> token) override;

    /// Replaces the ids in a path by placeholders, for the log.
    static QString logRoute(const QString& path);

private:
    HttpSession session;
};

template <class T>
T NetworkReply::as() const {
    if constexpr (std::is_same_v<T, QByteArray>) {
        return body;
    } else if constexpr (std::is_same_v<T, Acknowledgement>) {
        return {};
    } else {
        try {
            return decodeJson<T>(body, Keys::snakeCase);
        } catch (const JsonFailure& failure) {
            report(failure);
            throw;
        }
    }
}
