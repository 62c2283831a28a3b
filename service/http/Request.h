#pragma once

#include <QByteArray>
#include <QHostAddress>
#include <QJsonObject>
#include <QString>
#include <map>
#include <memory>

class QTemporaryFile;

namespace service {

/// Thrown by a handler to answer with a status and {"detail": ...}.
struct Refusal {
    int status;
    QString detail;
};

using Headers = std::map<QByteArray, QByteArray>;

/// One request of a client, whole.
struct Request {
    QByteArray method;
    /// The ends of its connection, on this computer.
    QHostAddress client;
    quint16 clientPort = 0;
    quint16 servicePort = 0;
    /// As it was sent: percent-encoded and without the query.
    QByteArray path;
    /// What stands in place of the {names} of the route, decoded.
    std::map<QString, QString> segments;
    std::map<QString, QString> query;
    /// With lower-case names.
    Headers headers;
    QByteArray body;
    /// Holds the body in place of `body` when the route takes uploads.
    std::shared_ptr<QTemporaryFile> file;

    /// Empty when there is none.
    QString segment(const QString& name) const;
    QString parameter(const QString& name) const;
    QByteArray header(const QByteArray& name) const;
    /// Refuses a body that is no JSON object.
    QJsonObject json() const;
};

} // namespace service
