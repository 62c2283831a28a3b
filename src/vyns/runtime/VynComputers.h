#pragma once

#include "ComputerChecks.h"
#include "Log.h"
#include "Session.h"

class ChatEvents;

/// What the account's agents' computers answer over the realtime channel. None when the service or the
/// computer gave no answer.
class VynComputers : public SessionPart {
    Q_OBJECT
public:
    explicit VynComputers(Session session);

    Task<std::optional<ComputerStatus>> computerStatus(VynConnection connection);
    /// Without a choice the computer only looks at its engines again.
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
