#include "Reply.h"

#include "Exchange.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace service {

bool Stream::isOpen() const {
    return exchange->isConnected();
}

void Stream::write(const QByteArray& piece) const {
    if (isOpen())
        exchange->connection->writeChunk(piece);
}

void Stream::end() const {
    if (isOpen())
        exchange->connection->endChunks();
    exchange->connection = nullptr;
}

void Stream::cut() const {
    if (isOpen())
        exchange->connection->cut();
    exchange->connection = nullptr;
}

bool Reply::isAwaited() const {
    return exchange->isAwaited();
}

void Reply::send(const Response& response) const {
    if (exchange->beginAnswer())
        exchange->connection->respond(response);
}

void Reply::json(const QJsonValue& value, int status) const {
    const auto document = value.isArray() ? QJsonDocument(value.toArray()) : QJsonDocument(value.toObject());
    send({.status = status,
          .headers = {{"Content-Type", "application/json"}},
          .body = document.toJson(QJsonDocument::Compact)});
}

void Reply::empty(int status) const {
    send({.status = status});
}

void Reply::refuse(int status, const QString& detail) const {
    json(QJsonObject{{"detail", detail}}, status);
}

void Reply::bytes(const QByteArray& body, const QByteArray& type) const {
    send({.headers = {{"Content-Type", type}}, .body = body});
}

void Reply::file(const QString& path, const QByteArray& type) const {
    send({.headers = {{"Content-Type", type}}, .file = path});
}

Stream Reply::stream(const QByteArray& type) const {
    if (exchange->beginAnswer())
        exchange->connection->beginChunks({{"Content-Type", type}});
    return Stream(exchange);
}

} // namespace service
