#pragma once

#include "Request.h"

#include <QObject>
#include <QPointer>
#include <functional>

class QTcpSocket;
class QWebSocket;

namespace service {

/// One client's WebSocket.
class Channel : public QObject {
    Q_OBJECT

public:
    Channel(Request request, QWebSocket* socket, QTcpSocket* transport);
    ~Channel() override;

    /// The upgrade that opened it.
    const Request request;
    std::function<void(const QByteArray& text)> onText;
    /// Called once, whoever ended it; not when the server is destroyed.
    std::function<void()> onClosed;

    bool isOpen() const;
    void send(const QByteArray& text);
    void send(const QJsonObject& message);
    void sendBinary(const QByteArray& bytes);
    void close(int code = 1000, const QString& reason = {});

    /// For tests: the connection breaks without a word.
    void cut();
    /// For tests: the connection stays, but nothing is read, answered or sent any more, pings included.
    void fallSilent();

private:
    QPointer<QTcpSocket> transport;
    std::unique_ptr<QWebSocket> socket;
    bool silent = false;
};

/// Sets the functions of a new WebSocket.
using Greeting = std::function<void(Channel& channel)>;

} // namespace service
