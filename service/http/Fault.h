#pragma once

#include <QByteArray>
#include <chrono>
#include <limits>

namespace service {

/// A simulated error for the requests of one route, for tests.
struct Fault {
    enum Kind {
        /// Answered with `status` and `body`, without being handled.
        refused,
        /// Handled only after a call of `Server::removeFault`.
        held,
        /// Handled after the time `span`.
        delayed,
        /// The connection breaks before the request is handled. A client may silently send it again.
        cut,
        /// Handled, but the connection breaks instead of the response.
        handledThenCut,
        /// The connection breaks when half of the request's body has arrived.
        uploadCut,
        /// Handled, but only half of the answer's body arrives.
        truncated,
        /// The answer is not HTTP.
        garbage,
        /// Handled; the answer's body arrives in ten pieces over `span`.
        dripped
    };

    static constexpr int always = std::numeric_limits<int>::max();

    Kind kind;
    int status = 500;
    QByteArray body = R"({"detail":"Broken for a test."})";
    std::chrono::milliseconds span{20};
    /// The number of requests that are affected.
    int times = always;
};

} // namespace service
