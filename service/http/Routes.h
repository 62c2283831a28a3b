#pragma once

#include "Channel.h"
#include "Fault.h"
#include "Reply.h"

#include <deque>
#include <optional>
#include <vector>

namespace service {

class Connection;

struct Route {
    enum class Kind { request, upload, webSocket };

    QByteArray method;
    QByteArray path;
    Kind kind = Kind::request;
    Handler handler;
    Greeting greeting;

    std::optional<Fault> fault;
    /// The connections whose requests are held by a fault.
    std::vector<QPointer<Connection>> heldConnections;
    std::vector<Request> requests;
};

/// The routes of the service, and the requests that they have received.
class Routes {
public:
    /// Replaces an existing route with the same method and path.
    void add(Route route);
    /// Returns null if there is no such route.
    Route* find(const QByteArray& method, const QByteArray& path);
    /// Ends the program if there is no such route.
    Route& named(const QByteArray& method, const QByteArray& path);

    /// Returns the route for a request, and sets the request's segments. Throws a `Refusal` if there is none.
    Route& match(Request& request);
    void record(Route& route, const Request& request) const;
    /// Returns the fault for the next request to this route, and counts the request.
    static std::optional<Fault> nextFault(Route& route);

    bool recording = true;

    /// The path of the route for pages without their own route.
    static constexpr auto anyPage = "*";

private:
    // A deque, because connections point to its elements.
    std::deque<Route> routes;
};

} // namespace service
