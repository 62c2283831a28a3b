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
    /// Takes over a socket whose client requests a WebSocket. The request is still unread.
    using Upgrade = std::function<void(const Route& route, const Request& request, QSslSocket* socket)>;

    Connection(Routes& routes, QSslSocket* socket, Upgrade upgrade, QObject* parent);

    bool isConnected() const;
    void respond(const Response& response);
    void beginChunks(Headers headers);
    void writeChunk(const QByteArray& piece);
    void endChunks();
    void cut();
    void stopResponding();
    /// Passes the request to its handler. Called later if a fault has delayed the request.
    void handle();

private:
    enum class State { head, body, answer, rejected };

    void read();
    void readHead();
    void readBody();
    void dispatch();

    /// Refuses a request that wasn't read completely. The connection can't be used any more after that.
    void reject(const Refusal& refusal);
    /// Breaks the response if the fault demands it, and returns whether it did.
    bool applyFault();
    void writeHead(int status, const Headers& headers);
    void writeBody();
    void sendSlowly();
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
    /// The size of a request for a WebSocket, which stays in the socket because QWebSocketServer reads it
    /// again.
    qint64 unread = 0;
    QByteArray range;
    bool headOnly = false;
    bool last = false;

    std::unique_ptr<QIODevice> source;
    qint64 unsent = 0;
};

} // namespace service
