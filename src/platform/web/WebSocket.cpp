#include "WebSocket.h"

#include "SharedPromise.h"

#include <QTimer>
#include <QWebSocket>
#include <deque>

namespace {

using Reason = TransportFailure::Reason;

/// The maximum size in bytes of a frame, and of all frames that haven't been read yet.
constexpr quint64 maxWaiting = 16 << 20;

Reason reasonFor(QAbstractSocket::SocketError error) {
    switch (error) {
    case QAbstractSocket::ConnectionRefusedError:
        return Reason::cannotConnect;
    case QAbstractSocket::HostNotFoundError:
        return Reason::cannotFindHost;
    case QAbstractSocket::SslHandshakeFailedError:
        return Reason::notTrusted;
    default:
        return Reason::connectionLost;
    }
}

} // namespace

class WebSocket::Connection {
public:
    explicit Connection(const QUrl& url) {
        socket.setMaxAllowedIncomingFrameSize(maxWaiting);
        socket.setMaxAllowedIncomingMessageSize(maxWaiting);
        const auto receive = [this](const QByteArray& frame) {
            frames.push_back(frame);
            waiting += quint64(frame.size());
            if (waiting > maxWaiting) {
                reason = Reason::tooLarge;
                cancel();
            }
            wake();
        };
        QObject::connect(&socket, &QWebSocket::textMessageReceived, &receiver,
                         [receive](const QString& text) { receive(text.toUtf8()); });
        QObject::connect(&socket, &QWebSocket::binaryMessageReceived, &receiver, receive);
        QObject::connect(&socket, &QWebSocket::connected, &receiver, [this] { wake(); });
        QObject::connect(&socket, &QWebSocket::bytesWritten, &receiver, [this] { wake(); });
        QObject::connect(&socket, &QWebSocket::pong, &receiver, [this](quint64, const QByteArray& payload) {
            lastPong = payload.toInt();
            wake();
        });
        // Read the code here, because this signal only follows a closing handshake. A lost connection would
        // also have the code 1000.
        QObject::connect(&socket, &QWebSocket::aboutToClose, &receiver,
                         [this] { closeCode = socket.closeCode(); });
        QObject::connect(&socket, &QWebSocket::disconnected, &receiver, [this] { end(); });
        // If the upgrade is refused, this is the only signal. Other failures emit it after `disconnected`.
        QObject::connect(&socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), &receiver,
                         [this](QAbstractSocket::SocketError error) {
                             reason = reasonFor(error);
                             end();
                         });
        if (url.scheme() == "wss") {
            socket.open(url);
        } else {
            reason = Reason::notSecure;
            end();
        }
    }

    void cancel() {
        socket.disconnect(&receiver);
        socket.abort();
        end();
    }

    void endWith(const std::vector<QByteArray>& texts) {
        socket.disconnect(&receiver);
        for (const auto& text : texts)
            socket.sendTextMessage(QString::fromUtf8(text));
        socket.close();
        end();
    }

    bool isOpen() const { return !ended && socket.state() == QAbstractSocket::ConnectedState; }

    /// Waits until the condition is true. Throws if the connection ends first.
    template <std::predicate Condition>
    Task<> wait(Condition holds) {
        while (!holds()) {
            if (ended)
                throw TransportFailure(reason);
            co_await change;
        }
    }

    QWebSocket socket;
    std::deque<QByteArray> frames;
    /// The size of `frames` in bytes.
    quint64 waiting = 0;
    int closeCode = 0;
    int lastPing = 0;
    int lastPong = 0;

private:
    void wake() { std::exchange(change, {}).resolve({}); }
    void end() {
        ended = true;
        wake();
    }

    bool ended = false;
    Reason reason = Reason::connectionLost;
    SharedPromise<std::monostate> change;
    QObject receiver;
};

WebSocket::WebSocket(const QUrl& url)
    : connection(std::make_unique<Connection>(url)) {}

WebSocket::~WebSocket() = default;

std::shared_ptr<WebSocket> WebSocket::open(const QUrl& url) {
    return std::shared_ptr<WebSocket>(new WebSocket(url));
}

Task<> WebSocket::send(QByteArray text) {
    const auto kept = shared_from_this();
    auto& link = *connection;
    co_await link.wait([&] { return link.isOpen(); });
    link.socket.sendTextMessage(QString::fromUtf8(text));
    co_await link.wait([&] { return link.isOpen() && link.socket.bytesToWrite() == 0; });
}

Task<QByteArray> WebSocket::receive() {
    const auto kept = shared_from_this();
    auto& frames = connection->frames;
    co_await connection->wait([&] { return !frames.empty(); });
    const auto frame = std::move(frames.front());
    frames.pop_front();
    connection->waiting -= quint64(frame.size());
    co_return frame;
}

Task<> WebSocket::ping() {
    const auto kept = shared_from_this();
    auto& link = *connection;
    co_await link.wait([&] { return link.isOpen(); });
    const auto number = ++link.lastPing;
    link.socket.ping(QByteArray::number(number));
    co_await link.wait([&] { return link.lastPong >= number; });
}

void WebSocket::cancel() {
    connection->cancel();
}

void WebSocket::endWith(const std::vector<QByteArray>& texts) {
    if (texts.empty() || !connection->isOpen())
        return cancel();
    connection->endWith(texts);
    QTimer::singleShot(2000, [kept = shared_from_this()] { kept->cancel(); });
}

int WebSocket::closeCode() const {
    return connection->closeCode;
}
