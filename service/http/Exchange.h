#pragma once

#include "Connection.h"

#include <QPointer>

namespace service {

/// A request that waits for its response. All copies of a `Reply` share it.
class Exchange {
public:
    explicit Exchange(Connection* connection)
        : connection(connection) {}
    ~Exchange() {
        if (beginAnswer())
            connection->respond({.status = 500, .body = R"({"detail":"The request was not answered."})"});
    }

    bool isAwaited() const { return !answered && isConnected(); }
    bool isConnected() const { return connection && connection->isConnected(); }
    /// Returns whether the request can still be answered. From then on, it counts as answered.
    bool beginAnswer() { return !std::exchange(answered, true) && isConnected(); }

    QPointer<Connection> connection;

private:
    bool answered = false;
};

} // namespace service
