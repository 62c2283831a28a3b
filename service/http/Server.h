#pragma once

#include "Certificate.h"
#include "Channel.h"
#include "Fault.h"
#include "Reply.h"

#include <vector>

namespace service {

/// REST, uploads, downloads, event streams and WebSockets over TLS on one port of this computer, on the event
/// loop of the thread that makes it. That thread also uses and destroys it.
///
/// A route is a path like "/api/v1/conversations/{id}": a name in braces stands for any segment; where
/// several routes match, a written segment goes before a name. A route for GET answers HEAD too.
class Server {
public:
    /// Port 0 takes a free one. Throws std::runtime_error when the port can't be had.
    explicit Server(const Certificate& certificate = Certificate::temporary(), quint16 port = 0);
    ~Server();

    /// "127.0.0.1:PORT"
    QString host() const;
    QString authority() const;

    void route(const QByteArray& method, const QByteArray& path, Handler handler);
    /// What a browser gets at addresses that have no route. Those of the API are refused.
    void otherwise(Handler handler);
    /// Bodies of any size, which the request holds as a file.
    void upload(const QByteArray& method, const QByteArray& path, Handler handler);
    void webSocket(const QByteArray& path, Greeting greeting);
    /// Whether there is this very route.
    bool answers(const QByteArray& method, const QByteArray& path) const;

    /// For tests. The route of a WebSocket has the method GET; a route that does not exist ends the program,
    /// so that a slip in a test can't pass unseen. A new fault replaces the route's old one.
    void fault(const QByteArray& method, const QByteArray& path, Fault fault);
    void mend(const QByteArray& method, const QByteArray& path);
    /// The connections that exist now stay open, but nothing is read from them any more: what a client meets
    /// when the computer has slept or changed its network.
    void fallSilent();
    /// What has arrived there, in order.
    std::vector<Request> requests(const QByteArray& method, const QByteArray& path) const;
    /// Open ones.
    std::vector<Channel*> channels() const;

    /// Off for a long life: otherwise every request stays in memory for `requests`.
    void keepRequests(bool keep);

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation;
};

} // namespace service
