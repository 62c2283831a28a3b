#include "Channel.h"

#include <QJsonDocument>
#include <QTcpSocket>
#include <QWebSocket>

namespace service {

Channel::Channel(Request request, QWebSocket* socket, QTcpSocket* transport)
    : request(std::move(request))
    , transport(transport)
    , socket(socket) {
    socket->setMaxAllowedIncomingFrameSize(maximumText);
    socket->setMaxAllowedIncomingMessageSize(maximumText);
    connect(socket, &QWebSocket::textMessageReceived, this, [this](const QString& text) {
        if (onText)
            onText(text.toUtf8());
    });
    connect(socket, &QWebSocket::disconnected, this, [this] {
        if (const auto closed = std::exchange(onClosed, nullptr))
            closed();
        deleteLater();
    });
}

Channel::~Channel() {
    socket->disconnect(this);
}

bool Channel::isOpen() const {
    return socket->state() == QAbstractSocket::ConnectedState;
}

void Channel::send(const QByteArray& text) {
    if (isOpen() && !silent)
        socket->sendTextMessage(QString::fromUtf8(text));
}

void Channel::send(const QJsonObject& message) {
    send(QJsonDocument(message).toJson(QJsonDocument::Compact));
}

void Channel::sendBinary(const QByteArray& bytes) {
    if (isOpen() && !silent)
        socket->sendBinaryMessage(bytes);
}

void Channel::close(int code, const QString& reason) {
    socket->close(static_cast<QWebSocketProtocol::CloseCode>(code), reason);
}

void Channel::cut() {
    if (transport)
        transport->abort();
}

void Channel::stopResponding() {
    silent = true;
    // QWebSocket answers all pings that it reads, so it has to stop reading.
    if (transport)
        QObject::disconnect(transport, &QIODevice::readyRead, nullptr, nullptr);
}

} // namespace service

#include "moc_Channel.cpp"
