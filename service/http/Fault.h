#pragma once

#include <QByteArray>
#include <chrono>
#include <limits>

namespace service {

/// What goes wrong with the requests of one route, for tests.
struct Fault {
    enum Kind {
        /// Answered with `status` and `body`, without being handled.
        refused,
        /// Kept back until the fault is mended, then handled.
        held,
        /// Kept back for `span`, then handled.
        delayed,
        /// The connection breaks before the request is handled. A client may silently send it again.
        cut,
        /// Handled, then the connection breaks in place of the answer.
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
    /// How many requests it strikes.
    int times = always;
};

} // namespace service
