#pragma once

#include "Connection.h"

#include <QPointer>

namespace service {

/// What the copies of a reply share: a request that waits for its answer.
class Exchange {
public:
    explicit Exchange(Connection* connection)
        : connection(connection) {}
    ~Exchange() {
        if (takeAnswer())
            connection->respond({.status = 500, .body = R"({"detail":"The request was not answered."})"});
    }

    bool isAwaited() const { return !answered && isConnected(); }
    bool isConnected() const { return connection && connection->isConnected(); }
    /// Whether the answer may be given now; it may be given once.
    bool takeAnswer() { return !std::exchange(answered, true) && isConnected(); }

    QPointer<Connection> connection;

private:
    bool answered = false;
};

} // namespace service
