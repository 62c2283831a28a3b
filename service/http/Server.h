#pragma once

#include "Certificate.h"
#include "Channel.h"
#include "Fault.h"
#include "Reply.h"

#include <vector>

namespace service {

/// A server for REST, uploads, downloads, event streams and WebSockets over TLS. It only accepts connections
/// from this computer. It has to be used and destroyed in the thread that created it, and needs its event
/// loop.
///
/// A route has a path such as "/api/v1/conversations/{id}", where a name in braces matches any segment. If
/// several routes match, a literal segment takes precedence over a name. Routes for GET also answer HEAD.
class Server {
public:
    /// Port 0 selects a free port. Throws std::runtime_error if the port isn't available.
    explicit Server(const Certificate& certificate = Certificate::temporary(), quint16 port = 0);
    ~Server();

    /// "127.0.0.1:PORT"
    QString host() const;
    QString authority() const;

    void route(const QByteArray& method, const QByteArray& path, Handler handler);
    /// Sets the handler for pages without their own route. Unknown addresses of the API are always refused.
    void setFallback(Handler handler);
    /// Adds a route for large bodies, which are stored in the request's file.
    void upload(const QByteArray& method, const QByteArray& path, Handler handler);
    void webSocket(const QByteArray& path, Greeting greeting);
    /// Whether exactly this route exists.
    bool answers(const QByteArray& method, const QByteArray& path) const;

    /// For tests: simulates an error, which replaces the previous one of the route. The route of a WebSocket
    /// has the method GET. If the route doesn't exist, the program ends, to reveal mistakes in tests.
    void fault(const QByteArray& method, const QByteArray& path, Fault fault);
    void removeFault(const QByteArray& method, const QByteArray& path);
    /// Keeps the current connections open, but reads nothing from them any more. This is what a client
    /// experiences after the computer has slept or changed its network.
    void stopResponding();
    /// The requests that the route has received, in order.
    std::vector<Request> requests(const QByteArray& method, const QByteArray& path) const;
    /// The open WebSockets.
    std::vector<Channel*> channels() const;

    /// Disable this if the server runs for a long time, because `requests` keeps all requests in memory.
    void keepRequests(bool keep);

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation;
};

} // namespace service
