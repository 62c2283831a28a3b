#pragma once

#include "Server.h"
#include "Sessions.h"

namespace service {

/// Refuses, beside what does not decode, keys that nobody reads: a slip of the client shall not pass unseen.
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

/// Thrown by a handler where the client looks for {"error": {"type", "message", "details"}}.
struct Problem {
    int status;
    QString type;
    QString message;
    QJsonObject details;
};

/// A request of somebody who is signed in.
struct Call {
    const Request& request;
    const Account& caller;

    QString segment(const QString& name) const { return request.segment(name); }
    QString parameter(const QString& name) const { return request.parameter(name); }
    /// Within the limits; the default when it is missing.
    int number(const QString& name, int standard, int least, int most) const;
    template <class Body>
    Body body() const {
        return bodyOf<Body>(request.json());
    }
};

/// The REST interface under "/api/v1". Handlers return what the answer's body holds and throw a `Refusal` or
/// `Problem`.
class Api {
public:
    using Answer = std::function<QJsonValue(const Call& call)>;
    using OpenAnswer = std::function<QJsonValue(const Request& request)>;

    Api(Server& server, Sessions& sessions)
        : server(server)
        , sessions(sessions) {}

    void route(const QByteArray& method, const QByteArray& path, Answer answer);
    /// The body may be large and lies in the request's file.
    void upload(const QByteArray& method, const QByteArray& path, Answer answer);
    /// Needs no token.
    void open(const QByteArray& method, const QByteArray& path, OpenAnswer answer);

    /// Refuses a request without a token that counts.
    const Account& caller(const Request& request) const;

private:
    OpenAnswer identified(Answer answer) const;

    Server& server;
    Sessions& sessions;
};

} // namespace service
