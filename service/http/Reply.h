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
    /// A file that is sent instead of `body`, either completely or only the requested range.
    QString file;
};

/// A response that is written piece by piece, such as server-sent events. Does nothing after the client has
/// disconnected.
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

/// Answers a request, immediately or later. If there are copies, only the first response is sent. Does
/// nothing after the client has disconnected. If all copies are destroyed without a response, the client gets
/// the status 500.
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

/// Answers immediately, or keeps the reply for later. May throw a `Refusal`.
using Handler = std::function<void(const Request& request, Reply reply)>;

} // namespace service
