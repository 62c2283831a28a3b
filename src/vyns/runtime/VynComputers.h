#pragma once

#include "ComputerChecks.h"
#include "Log.h"
#include "Session.h"

class ChatEvents;

/// Requests to the computers of the account's agents over the realtime channel. They return nothing if the
/// service or the computer doesn't reply.
class VynComputers : public SessionPart {
    Q_OBJECT
public:
    explicit VynComputers(Session session);

    Task<std::optional<ComputerStatus>> computerStatus(VynConnection connection);
    /// Switches the engine. Without a `choice`, the computer only checks its engines again.
    Task<std::optional<RuntimeSnapshot>> updateRuntime(VynConnection connection, QString client,
                                                       std::optional<VynRuntime> choice);
    Task<> useVyn(QString client);

private:
    ComputerChecks::Send runtimeRequest(const QString& client, const QJsonObject& payload);
    std::function<bool()> sameConnection() const;

    ChatEvents& events;
    ComputerChecks checks;
    Log log{"ChatEvents"};
};
