#include "Server.h"

#include "Connection.h"

#include <QSslServer>
#include <QSslSocket>
#include <QWebSocket>
#include <QWebSocketServer>
#include <stdexcept>

namespace service {

class Server::Implementation {
public:
    Implementation(const Certificate& certificate, quint16 port)
        : authority(certificate.file) {
        listener.setSslConfiguration(certificate.configuration);
        if (!listener.listen(QHostAddress::LocalHost, port))
            throw std::runtime_error(listener.errorString().toStdString());
        QObject::connect(&listener, &QTcpServer::pendingConnectionAvailable, &clients, [this] {
            while (auto* const socket = qobject_cast<QSslSocket*>(listener.nextPendingConnection()))
                new Connection(
                    routes, socket, [this](auto&&... arguments) { upgrade(arguments...); }, &clients);
        });
        QObject::connect(&greeter, &QWebSocketServer::newConnection, &clients, [this] {
            while (auto* const socket = greeter.nextPendingConnection())
                greet(socket);
        });
    }

    void upgrade(const Route& route, const Request& request, QSslSocket* socket) {
        std::erase_if(arrivals, [](const auto& arrival) { return !arrival.transport; });
        arrivals.push_back({socket, request, &route});
        greeter.handleConnection(socket);
    }

    void greet(QWebSocket* socket) {
        const auto arrival = std::ranges::find_if(arrivals, [&](const auto& arrival) {
            return arrival.transport && arrival.transport->peerPort() == socket->peerPort();
        });
        if (arrival == arrivals.end())
            return socket->deleteLater();
        auto* const channel = new Channel(std::move(arrival->request), socket, arrival->transport);
        channel->setParent(&clients);
        const auto& greeting = arrival->route->greeting;
        arrivals.erase(arrival);
        greeting(*channel);
    }

    struct Arrival {
        QPointer<QSslSocket> transport;
        Request request;
        const Route* route;
    };

    const QString authority;
    Routes routes;
    QSslServer listener;
    QWebSocketServer greeter{{}, QWebSocketServer::NonSecureMode};
    std::vector<Arrival> arrivals;
    /// The parent of connections and channels. It is the last member, so they are deleted before the members
    /// that they use.
    QObject clients;
};

Server::Server(const Certificate& certificate, quint16 port)
    : implementation(std::make_unique<Implementation>(certificate, port)) {}

Server::~Server() = default;

QString Server::host() const {
    return "127.0.0.1:" + QString::number(implementation->listener.serverPort());
}

QString Server::authority() const {
    return implementation->authority;
}

void Server::route(const QByteArray& method, const QByteArray& path, Handler handler) {
    implementation->routes.add({.method = method, .path = path, .handler = std::move(handler)});
}

void Server::setFallback(Handler handler) {
    implementation->routes.add({.method = "GET", .path = Routes::anyPage, .handler = std::move(handler)});
}

void Server::upload(const QByteArray& method, const QByteArray& path, Handler handler) {
    implementation->routes.add(
        {.method = method, .path = path, .kind = Route::Kind::upload, .handler = std::move(handler)});
}

void Server::webSocket(const QByteArray& path, Greeting greeting) {
    implementation->routes.add(
        {.method = "GET", .path = path, .kind = Route::Kind::webSocket, .greeting = std::move(greeting)});
}

bool Server::answers(const QByteArray& method, const QByteArray& path) const {
    return implementation->routes.find(method, path);
}

void Server::fault(const QByteArray& method, const QByteArray& path, Fault fault) {
    implementation->routes.named(method, path).fault = std::move(fault);
}

void Server::removeFault(const QByteArray& method, const QByteArray& path) {
    auto& route = implementation->routes.named(method, path);
    route.fault.reset();
    for (const auto& connection : std::exchange(route.heldConnections, {}))
        if (connection)
            connection->handle();
}

void Server::stopResponding() {
    for (auto* const connection : implementation->clients.findChildren<Connection*>())
        connection->stopResponding();
    for (auto* const channel : channels())
        channel->stopResponding();
}

std::vector<Request> Server::requests(const QByteArray& method, const QByteArray& path) const {
    return implementation->routes.named(method, path).requests;
}

std::vector<Channel*> Server::channels() const {
    const auto found = implementation->clients.findChildren<Channel*>();
    return {found.begin(), found.end()};
}

void Server::keepRequests(bool keep) {
    implementation->routes.recording = keep;
}

} // namespace service
