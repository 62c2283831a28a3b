#pragma once

#include "BodyReader.h"
#include "Routes.h"

#include <QPointer>

class QIODevice;
class QSslSocket;

namespace service {

/// Reads the requests of one client, one after the other, and writes the answers.
class Connection : public QObject {
    Q_OBJECT

public:
    /// Receives a socket whose request, still unread, asks for a WebSocket.
    using Upgrade = std::function<void(const Route& route, const Request& request, QSslSocket* socket)>;

    Connection(Routes& routes, QSslSocket* socket, Upgrade upgrade, QObject* parent);

    bool isConnected() const;
    void respond(const Response& response);
    void beginChunks(Headers headers);
    void writeChunk(const QByteArray& piece);
    void endChunks();
    void cut();
    void fallSilent();
    /// Goes on with a request that a fault has kept back.
    void handle();

private:
    enum class State { head, body, answer, rejected };

    void read();
    void readHead();
    void readBody();
    void dispatch();

    /// Answers a request that was not read to its end: the connection is of no use after that.
    void reject(const Refusal& refusal);
    /// Breaks the answer when a fault wants it.
    bool spoil();
    void writeHead(int status, const Headers& headers);
    void writeBody();
    void drip();
    bool writePiece(qint64 size);
    void finish();

    Routes& routes;
    QSslSocket* socket;
    Upgrade upgrade;

    State state = State::head;
    Request request;
    Route* route = nullptr;
    std::optional<Fault> fault;
    BodyReader body;
    /// A request for a WebSocket stays unread: whoever takes the socket reads it again.
    qint64 unread = 0;
    QByteArray range;
    bool headOnly = false;
    bool last = false;

    std::unique_ptr<QIODevice> source;
    qint64 unsent = 0;
};

} // namespace service
