#pragma once

#include "Endpoint.h"
#include "Json.h"
#include "Worker.h"

/// For calls of which only the success matters: the reply's body is not read.
struct Acknowledgement {};

/// A successful answer, with the name that its request has in the log.
struct NetworkReply {
    QByteArray body;
    QString attempt;

    /// Decoded as a T; as a QByteArray unchanged. A body that doesn't decode is logged under the request.
    template <class T>
    T as() const;

private:
    void report(const JsonFailure& failure) const;
};

/// The reply as a T. The window doesn't wait for a long one to be decoded.
template <class T>
Task<T> decoded(NetworkReply reply) {
    constexpr int longBody = 16'000;
    if (reply.body.size() < longBody)
        co_return reply.as<T>();
    co_return co_await inBackground([reply] { return reply.as<T>(); });
}

/// What the rest of the program needs of the HTTP service.
class SessionNetwork {
public:
    virtual ~SessionNetwork() = default;

    virtual Task<NetworkReply> send(Endpoint endpoint, std::optional<QString> token) = 0;

    template <class T>
    Task<T> request(Endpoint endpoint, std::optional<QString> token = std::nullopt) {
        co_return co_await decoded<T>(co_await send(std::move(endpoint), std::move(token)));
    }
};

/// The one HTTP client of the program. It turns refusals into the errors of `NetworkError.h`, and never
/// repeats a request.
class NetworkClient final : public SessionNetwork {
public:
    Task<NetworkReply> send(Endpoint endpoint, std::optional<QString> token) override;

    /// The route without the ids in it, for the log.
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
