#pragma once

#include <QByteArray>
#include <QHostAddress>
#include <QJsonObject>
#include <QString>
#include <map>
#include <memory>

class QTemporaryFile;

namespace service {

/// The maximum size of a JSON body, and of a message on a WebSocket, in bytes. Everybody in a chat has to
/// load its messages, and people can send longer texts as files.
constexpr qint64 maximumText = 256 << 10;

/// Thrown by a handler to answer with a status and {"detail": ...}.
struct Refusal {
    int status;
    QString detail;
};

using Headers = std::map<QByteArray, QByteArray>;

/// A complete request from a client.
struct Request {
    QByteArray method;
    /// The address and port of the client, and the port of the service.
    QHostAddress client;
    quint16 clientPort = 0;
    quint16 servicePort = 0;
    /// The path as it was sent: percent-encoded, and without the query.
    QByteArray path;
    /// The decoded segments of the path that match the {names} of the route.
    std::map<QString, QString> segments;
    std::map<QString, QString> query;
    /// With lower-case names.
    Headers headers;
    QByteArray body;
    /// Contains the body instead of `body` if the route accepts uploads.
    std::shared_ptr<QTemporaryFile> file;

    /// These return an empty value if there is none.
    QString segment(const QString& name) const;
    QString parameter(const QString& name) const;
    QByteArray header(const QByteArray& name) const;
    /// Throws a `Refusal` if the body isn't a JSON object, or longer than `maximumText`.
    QJsonObject json() const;
};

} // namespace service
