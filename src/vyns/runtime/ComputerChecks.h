#pragma once

#include "Clock.h"
#include "ComputerStatus.h"
#include "SharedPromise.h"

#include <functional>

/// Sends requests about agents' computers over the realtime channel, and waits for the replies.
class ComputerChecks {
public:
    /// Sends the message that carries the given request id.
    using Send = std::function<Task<>(QString requestID)>;

    Task<std::optional<ComputerStatus>> status(VynConnection connection, Send send);
    /// Only accepts a reply from this client that reports the `expected` engine, if there is one. Sends
    /// nothing if `current` returns false.
    Task<std::optional<RuntimeSnapshot>> runtime(QString client, std::optional<VynRuntime> expected,
                                                 std::function<bool()> current, Send send);

    /// Hands a reply to the request that it answers.
    void receive(const QJsonObject& message);
    /// Makes all pending requests return nothing.
    void disconnect();

private:
    using Payload = std::optional<QJsonObject>;
    Task<Payload> request(Clock::duration limit, Send send);

    std::map<QString, SharedPromise<Payload>> pending;
};
