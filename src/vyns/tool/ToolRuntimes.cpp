#include "Json.h"
#include "VynCLI.h"
#include "VynConnection.h"
#include "VynProfile.h"

#include <QRegularExpression>

BOOST_DESCRIBE_STRUCT(VynCLI::Runtime, (), (clientRunning, ipcReady, state))

namespace {

/// The responses of the agent tool.
struct AgentStatus {
    struct Agent {
        QString agent;
        VynCLI::Runtime runtime;
        BOOST_DESCRIBE_CLASS(Agent, (), (agent, runtime), (), ())
    };

    std::vector<Agent> agents;
};
BOOST_DESCRIBE_STRUCT(AgentStatus, (), (agents))

struct Restarted {
    bool success;
    QString agentName;
};
BOOST_DESCRIBE_STRUCT(Restarted, (), (success, agentName))

struct Created {
    struct Pairing {
        QString status;
        QString assistantId;
        QString conversationId;
        QString machineId;
        BOOST_DESCRIBE_CLASS(Pairing, (), (status, assistantId, conversationId, machineId), (), ())
    };

    bool ok;
    Pairing pairing;
};
BOOST_DESCRIBE_STRUCT(Created, (), (ok, pairing))

template <class Receipt>
Receipt receipt(const QByteArray& answer) {
    try {
        return decodeJson<Receipt>(answer);
    } catch (const JsonFailure&) {
        throw VynCLI::Failure(VynCLI::Failure::Kind::setup);
    }
}

void confirm(bool done) {
    if (!done)
        throw VynCLI::Failure(VynCLI::Failure::Kind::setup);
}

} // namespace

Task<std::optional<VynCLI::Runtime>> VynCLI::runtime(VynCLI cli, VynConnection connection, QString profile) {
    cli.validate(connection, profile);
    const auto answer =
        co_await run(cli, {.arguments = {"agent", "status", connection.name, "--json"}, .timeout = 20s});
    const auto agents = decodeJson<AgentStatus>(answer).agents;
    if (agents.size() != 1 || agents.front().agent != connection.name)
        co_return std::nullopt;
    co_return agents.front().runtime;
}

Task<bool> VynCLI::stopped(VynCLI cli, VynConnection connection, QString profile) {
    const auto known = co_await runtime(cli, connection, profile);
    co_return known && known->clientRunning == false && known->state == u"stopped";
}

Task<> VynCLI::reconnect(VynCLI cli, VynConnection connection, QString profile,
                         std::function<bool()> stillCurrent) {
    confirm(co_await stopped(cli, connection, profile));
    confirm(stillCurrent());
    checkCancelled();
    cli.validate(connection, profile);
    const auto answer = co_await run(
        cli,
        {.arguments = {"agent", "restart", connection.name, "--json"}, .timeout = 60s, .detached = true});
    const auto restarted = receipt<Restarted>(answer);
    confirm(restarted.success && restarted.agentName == connection.name);
}

Task<QString> VynCLI::pair(VynCLI cli, VynIdentity vyn, QString profile, QString code) {
    static const QRegularExpression known("\\A[a-zA-Z0-9_][a-zA-Z0-9_-]{19,255}\\z");
    confirm(known.match(code).hasMatch());
    const auto answer =
        co_await run(cli, {.arguments = {"agent", "create", cli.workspace(vyn.id), "--account", profile,
                                         "--runtime", "vyn", "--pair", code, "--json"},
                           .timeout = 120s,
                           .detached = true});
    const auto created = receipt<Created>(answer);
    const auto& pairing = created.pairing;
    confirm(created.ok && pairing.status == u"bound" && pairing.assistantId == vyn.id &&
            pairing.conversationId == vyn.chat && !pairing.machineId.isEmpty());
    co_return pairing.machineId;
}
