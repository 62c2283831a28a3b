#pragma once

#include "Server.h"
#include "Sessions.h"

namespace service {

/// Refuses a request with keys that the service doesn't read, to reveal mistakes in the client.
void refuseUnread(const QJsonObject& sent, const QJsonValue& read);

template <class Body>
Body bodyOf(const QJsonObject& sent) {
    try {
        auto body = fromJson<Body>(sent, Keys::snakeCase);
        refuseUnread(sent, toJson(body, Keys::snakeCase));
        return body;
    } catch (const JsonFailure& failure) {
        throw Refusal{400, failure.description()};
    }
}

/// Thrown by handlers to answer with {"error": {"type", "message", "details"}}, where the client expects
/// that.
struct Problem {
    int status;
    QString type;
    QString message;
    QJsonObject details;
};

/// A request from somebody who is signed in.
struct Call {
    const Request& request;
    const Account& caller;

    QString segment(const QString& name) const { return request.segment(name); }
    QString parameter(const QString& name) const { return request.parameter(name); }
    /// Returns a parameter, or `standard` if it is missing. Throws a `Refusal` if it isn't within the limits.
    int number(const QString& name, int standard, int minimum, int maximum) const;
    template <class Body>
    Body body() const {
        return bodyOf<Body>(request.json());
    }
};

/// The REST interface under "/api/v1". Handlers return the body of the response, and throw a `Refusal` or
/// `Problem` on errors.
class Api {
public:
    using Answer = std::function<QJsonValue(const Call& call)>;
    using OpenAnswer = std::function<QJsonValue(const Request& request)>;

    Api(Server& server, Sessions& sessions)
        : server(server)
        , sessions(sessions) {}

    void route(const QByteArray& method, const QByteArray& path, Answer answer);
    /// Adds a request for large bodies, which are stored in the request's file.
    void upload(const QByteArray& method, const QByteArray& path, Answer answer);
    /// For requests that don't need a sign-in.
    void open(const QByteArray& method, const QByteArray& path, OpenAnswer answer);

    /// Returns the account that has sent the request. Throws a `Refusal` without a valid access token.
    const Account& caller(const Request& request) const;

private:
    OpenAnswer identified(Answer answer) const;

    Server& server;
    Sessions& sessions;
};

} // namespace service
