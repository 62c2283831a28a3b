#include "Areas.h"
#include "ManagedAgents.h"

namespace service {

namespace {

constexpr int pageSize = 20;

struct Bootstrap {
    QString conversationId;
    bool waitForCli;
};
BOOST_DESCRIBE_STRUCT(Bootstrap, (), (conversationId, waitForCli))

struct LocalTarget {
    QString machineId;
    QString agentName;
    QString conversationId;
    bool operator==(const LocalTarget&) const = default;
};
BOOST_DESCRIBE_STRUCT(LocalTarget, (), (machineId, agentName, conversationId))

struct Selection {
    QString sandboxId;
    QString conversationId;
    std::optional<LocalTarget> expectedLocal;
    std::optional<QString> expectedBoundAt;
};
BOOST_DESCRIBE_STRUCT(Selection, (), (sandboxId, conversationId, expectedLocal, expectedBoundAt))

/// The chat between the agent and its owner. Clients use its id to refer to the agent's computers.
QString chatOf(Service& service, const Account& agent) {
    return service.chats.direct(*agent.owner, agent.id).id;
}

const Account& agentIn(Service& service, const Account& owner, const QString& chat) {
    for (const auto& [id, account] : service.world.accounts)
        if (account.owner == owner.id && chatOf(service, account) == chat)
            return account;
    throw Refusal{404, "There is no agent of yours in this chat."};
}

const Sandbox& sandboxOf(const Service& service, const Call& call) {
    const auto* sandbox = service.world.sandboxes.find(call.segment("sandbox"));
    if (!sandbox || service.world.accounts.find(sandbox->agent)->owner != call.caller.id)
        throw Refusal{404, "There is no such computer."};
    return *sandbox;
}

QJsonObject shown(Service& service, const Sandbox& sandbox) {
    return {{"id", sandbox.id},
            {"conversation_id", chatOf(service, *service.world.accounts.find(sandbox.agent))},
            {"status", sandbox.status}};
}

QJsonObject connection(Service& service, const Sandbox& sandbox) {
    return {{"sandbox_id", sandbox.id},
            {"conversation_id", chatOf(service, *service.world.accounts.find(sandbox.agent))},
            {"cli_connected", sandbox.client.has_value()},
            {"cli_client_id", toJson(sandbox.client)}};
}

QJsonValue list(Service& service, const Call& call) {
    const auto& agent = agentIn(service, call.caller, call.parameter("conversation_id"));
    QJsonArray all;
    for (const auto& [id, sandbox] : service.world.sandboxes)
        if (sandbox.agent == agent.id)
            all.append(shown(service, sandbox));
    QJsonArray page;
    const int first = call.number("skip", 0, 0, 100'000);
    for (int index = first; index < std::min(first + pageSize, int(all.size())); ++index)
        page.append(all[index]);
    return QJsonObject{{"items", page}, {"has_more", first + pageSize < all.size()}};
}

QJsonValue make(Service& service, const Call& call) {
    const auto request = call.request.json();
    if (request["template"] != "vyn-computer")
        throw Refusal{400, "There is no such template."};
    const auto& agent = agentIn(service, call.caller, request["conversation_id"].toString());
    const auto& sandbox = service.world.sandboxes.add({.id = newId(), .agent = agent.id});
    service.runtimes.boot(sandbox.id);
    return shown(service, sandbox);
}

QJsonValue status(Service& service, const Call& call) {
    const auto& sandbox = sandboxOf(service, call);
    auto status = connection(service, sandbox);
    status["db_status"] = sandbox.status;
    return status;
}

QJsonValue resume(Service& service, const Call& call) {
    const auto& sandbox = sandboxOf(service, call);
    if (sandbox.status == "paused")
        service.runtimes.boot(sandbox.id);
    return QJsonObject{{"sandbox_id", sandbox.id}};
}

QJsonValue bootstrap(Service& service, const Call& call) {
    const auto request = call.body<Bootstrap>();
    const auto& sandbox = sandboxOf(service, call);
    const auto& agent = *service.world.accounts.find(sandbox.agent);
    if (request.conversationId != chatOf(service, agent))
        throw Refusal{409, "This computer is another agent’s."};
    if (sandbox.status != "running" && sandbox.status != "error")
        throw Refusal{409, "This computer does not run."};
    service.runtimes.bringToCloud(agent, sandbox.id);
    auto answer = connection(service, sandbox);
    answer["success"] = true;
    return answer;
}

std::optional<LocalTarget> localTarget(Service& service, const Account& agent) {
    if (!agent.computer)
        return std::nullopt;
    return LocalTarget{.machineId = agent.computer->machine,
                       .agentName = agent.computer->workspace,
                       .conversationId = chatOf(service, agent)};
}

QJsonValue select(Service& service, const Call& call) {
    const auto selection = call.body<Selection>();
    const auto& agent = assistantOf(service, call);
    const auto* sandbox = service.world.sandboxes.find(selection.sandboxId);
    if (!sandbox || sandbox->agent != agent.id || !sandbox->client)
        throw Refusal{404, "There is no such computer."};
    if (selection.conversationId != chatOf(service, agent) ||
        selection.expectedLocal != localTarget(service, agent) ||
        selection.expectedBoundAt != service.world.placeOf(agent.id).bound)
        throw Refusal{409, "This agent runs elsewhere by now."};
    service.runtimes.bindToCloud(agent, sandbox->id);
    return assistant(service, agent);
}

struct Program {
    const Account& agent;
    QString client;
    QString engine;
    /// The id of the cloud computer; empty if the agent runs on its owner's computer.
    std::optional<QString> sandbox;
};

QJsonObject worker(Service& service, const Program& program) {
    return {{"client_id", program.client},
            {"status", "idle"},
            {"is_sandbox", program.sandbox.has_value()},
            {"metadata", QJsonObject{{"assistant_id", *program.agent.assistant},
                                     {"primary_conversation_id", chatOf(service, program.agent)},
                                     {"sandbox_id", toJson(program.sandbox)},
                                     {"agent_type", program.engine}}}};
}

/// Lists the connected programs of the caller's agents.
QJsonValue diagnostics(Service& service, const Call& call) {
    const auto& world = service.world;
    QJsonArray workers;
    for (const auto& [id, agent] : world.accounts)
        if (const auto& computer = agent.computer;
            agent.owner == call.caller.id && computer && world.isReachable(id))
            workers.append(worker(service, {agent, computer->client, computer->engine, {}}));
    for (const auto& [id, sandbox] : world.sandboxes)
        if (const auto& agent = *world.accounts.find(sandbox.agent);
            agent.owner == call.caller.id && sandbox.client)
            workers.append(worker(service, {agent, *sandbox.client, sandbox.engine, id}));
    return QJsonObject{{"user_id", call.caller.id}, {"managed_cli_clients", workers}};
}

} // namespace

void serveCloudComputers(Service& service) {
    auto& api = service.api;
    api.route("GET", "/sandboxes", [&](const Call& call) { return list(service, call); });
    api.route("POST", "/sandboxes", [&](const Call& call) { return make(service, call); });
    api.route("GET", "/sandboxes/{sandbox}/status", [&](const Call& call) { return status(service, call); });
    api.route("POST", "/sandboxes/{sandbox}/resume", [&](const Call& call) { return resume(service, call); });
    api.route("POST", "/sandboxes/{sandbox}/runtime/bootstrap",
              [&](const Call& call) { return bootstrap(service, call); });
    api.route("POST", "/me/assistants/{assistant}/cloud-computer",
              [&](const Call& call) { return select(service, call); });
    api.route("GET", "/clients/diagnostics", [&](const Call& call) { return diagnostics(service, call); });
}

} // namespace service
