#include "VynComputer.h"

#include "APIRequest.h"
#include "Dates.h"
#include "IdText.h"
#include "NetworkError.h"
#include "StartAndWait.h"
#include "VynComputers.h"

#include <QScopeGuard>

// This file pairs an agent with this computer, and reconnects it.

namespace {

/// With this code, the agent tool proves to the service that it may run the agent.
struct PairingCode {
    QString pairingCode;
    QString expiresAt;

    bool isValid() const {
        const auto end = dateFromIso(expiresAt);
        return end && *end > Clock::date();
    }
};
BOOST_DESCRIBE_STRUCT(PairingCode, (), (pairingCode, expiresAt))

NetworkError unavailable() {
    return NetworkError(NetworkError::Kind::unavailable);
}

VynCLI::Failure unfinished() {
    return VynCLI::Failure(VynCLI::Failure::Kind::setup);
}

bool isSameID(const QString& one, const QString& other) {
    return isID(one) && isID(other) && QUuid(one) == QUuid(other);
}

} // namespace

Task<VynProfile> VynComputer::pair(QString profile, std::optional<QUuid> replacing) {
    if (profile.isEmpty())
        profile = co_await VynCLI::pairingProfile(cli, vyn.id, session.account.id);
    const auto workspace = cli.workspace(vyn.id);
    QJsonObject body{{"agent_name", workspace}};
    if (replacing) {
        if (VynPlacement::of(co_await read()) != VynPlacement{VynPlacement::Cloud{*replacing}})
            throw unavailable();
        body["replaces_sandbox_id"] = replacing->toString(QUuid::WithoutBraces);
    }
    const auto code = co_await session.read<PairingCode>(
        APIRequest("/me/assistants/" + pathSegment(vyn.id) + "/runtime-pairings", HTTPMethod::post)
            .json(body));
    checkCancelled();
    if (!session.token() || !code.isValid())
        throw unfinished();
    co_return co_await redeem(code.pairingCode, profile, workspace);
}

Task<VynProfile> VynComputer::redeem(QString code, QString profile, QString workspace) {
    QString machine;
    std::exception_ptr failure;
    try {
        machine = co_await VynCLI::pair(cli, vyn, profile, code);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (!failure) {
        const auto bound = co_await read();
        if (!isSameID(bound.localMachine(workspace).value_or(QString()), machine))
            throw unfinished();
        co_return bound;
    }

    try {
        // The agent may have been bound to this computer before the error.
        const auto bound = co_await read();
        const auto connection = VynConnection::current(bound);
        if (connection && connection->name == workspace && cli.isHere(*connection))
            co_return bound;
    } catch (const std::exception&) {
        // The error of the agent tool is more useful.
    }
    try {
        co_await session.perform(APIRequest("/me/assistant-runtime-pairings/cancel", HTTPMethod::post)
                                     .json({{"pairing_code", code}}));
    } catch (const std::exception&) {
        // The code expires soon anyway.
    }
    std::rethrow_exception(failure);
}

Task<> VynComputer::reconnect() {
    const auto connection = target.value();
    if (reconnecting || !session.token() || state != Local || !connection || !cli.isHere(*connection))
        throw unavailable();
    reconnecting = true;
    co_await startAndWait(scope, [this, connection = *connection] { return restart(connection); });
}

Task<> VynComputer::bringBack() {
    const auto profile = co_await read();
    if (!task)
        showProfile(profile);
    co_await reconnect();
}

Task<> VynComputer::restart(VynConnection connection) {
    const auto done = qScopeGuard([this] { reconnecting = false; });
    if (VynConnection::current(co_await read()) != connection)
        throw unavailable();
    const auto status = co_await session.get<VynComputers>().computerStatus(connection);
    const auto isWanted = [this, connection] {
        return session.token() && target.value() == connection && state == Local;
    };
    if (!status || !isWanted())
        throw unavailable();
    if (status->online)
        co_return;
    // The workspace may belong to an older sign-in than the account's present one.
    const auto profile = co_await VynCLI::verifiedBinding(cli, connection, session.account.id);
    co_await VynCLI::reconnect(cli, connection, profile, isWanted);
}

Task<std::optional<RuntimeSnapshot>> VynComputer::chooseEngine(QString client,
                                                               std::optional<VynRuntime> choice) {
    const auto confirmed = std::make_shared<std::optional<RuntimeSnapshot>>();
    if (const auto connection = target.value())
        co_await startAndWait(scope, [this, connection = *connection, client, choice, confirmed]() -> Task<> {
            *confirmed = co_await session.get<VynComputers>().updateRuntime(connection, client, choice);
        });
    co_return *confirmed;
}
