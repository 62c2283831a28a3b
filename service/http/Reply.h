#pragma once

#include "Request.h"

#include <QJsonValue>
#include <functional>

namespace service {

class Exchange;

struct Response {
    int status = 200;
    Headers headers;
    QByteArray body;
    /// A file that is sent in place of `body`, whole or the range that the client asks for.
    QString file;
};

/// An answer that is written piece by piece, such as server-sent events. Does nothing once its client has
/// gone.
class Stream {
public:
    explicit Stream(std::shared_ptr<Exchange> exchange)
        : exchange(std::move(exchange)) {}

    bool isOpen() const;
    void write(const QByteArray& piece) const;
    void end() const;
    void cut() const;

private:
    std::shared_ptr<Exchange> exchange;
};

/// Answers one request, at once or later. Copies stand for the same answer: the first one counts. Does
/// nothing once the client has gone. When every copy goes without an answer, the client gets a status of 500.
class Reply {
public:
    explicit Reply(std::shared_ptr<Exchange> exchange)
        : exchange(std::move(exchange)) {}

    void send(const Response& response) const;
    void json(const QJsonValue& value, int status = 200) const;
    void empty(int status = 204) const;
    void refuse(int status, const QString& detail) const;
    void bytes(const QByteArray& body, const QByteArray& type) const;
    void file(const QString& path, const QByteArray& type) const;
    Stream stream(const QByteArray& type = "text/event-stream") const;

    bool isAwaited() const;

private:
    std::shared_ptr<Exchange> exchange;
};

/// Answers now, or keeps the reply for later. May throw a `Refusal`.
using Handler = std::function<void(const Request& request, Reply reply)>;

} // namespace service
