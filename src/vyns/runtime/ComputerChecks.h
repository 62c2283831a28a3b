#pragma once

#include "Answer.h"
#include "Clock.h"
#include "ComputerStatus.h"

#include <functional>

/// The requests about agents' computers that wait for a reply on one realtime channel.
class ComputerChecks {
public:
    /// Sends the message that carries the given request id.
    using Send = std::function<Task<>(QString requestID)>;

    Task<std::optional<ComputerStatus>> status(VynConnection connection, Send send);
    /// Accepts only a reply of that client, with the expected engine in use when one is given. Nothing is
    /// sent when `current` no longer holds.
    Task<std::optional<RuntimeSnapshot>> runtime(QString client, std::optional<VynRuntime> expected,
                                                 std::function<bool()> current, Send send);

    /// Hands a reply to the request that it answers.
    void receive(const QJsonObject& message);
    /// Ends every wait without a result.
    void disconnect();

private:
    using Payload = std::optional<QJsonObject>;
    Task<Payload> request(Clock::duration limit, Send send);

    std::map<QString, Answer<Payload>> pending;
};
