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

    /// The request that has opened the WebSocket.
    const Request request;
    std::function<void(const QByteArray& text)> onText;
    /// Called once when the connection has ended, but not when the server is destroyed.
    std::function<void()> onClosed;

    bool isOpen() const;
    void send(const QByteArray& text);
    void send(const QJsonObject& message);
    void sendBinary(const QByteArray& bytes);
    void close(int code = 1000, const QString& reason = {});

    /// For tests: interrupts the connection without closing it properly.
    void cut();
    /// For tests: keeps the connection open, but reads, answers and sends nothing any more, not even pings.
    void stopResponding();

private:
    QPointer<QTcpSocket> transport;
    std::unique_ptr<QWebSocket> socket;
    bool silent = false;
};

/// Sets the callbacks of a new WebSocket.
using Greeting = std::function<void(Channel& channel)>;

} // namespace service
