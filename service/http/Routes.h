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
    /// Kept back by a fault.
    std::vector<QPointer<Connection>> held;
    std::vector<Request> requests;
};

/// What the service answers to, and what has been asked there.
class Routes {
public:
    /// In place of the one with the same method and path.
    void add(Route route);
    /// Null when there is none.
    Route* find(const QByteArray& method, const QByteArray& path);
    /// Ends the program when there is none.
    Route& named(const QByteArray& method, const QByteArray& path);

    /// Sets the request's segments. Throws a `Refusal` when nothing answers there.
    Route& match(Request& request);
    void record(Route& route, const Request& request) const;
    /// The fault that this request meets.
    static std::optional<Fault> strike(Route& route);

    bool recording = true;

    /// The path of the route for pages that have none.
    static constexpr auto anyPage = "*";

private:
    // Connections point to its elements.
    std::deque<Route> routes;
};

} // namespace service
