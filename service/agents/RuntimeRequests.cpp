#include "Areas.h"
#include "ManagedAgents.h"

namespace service {

namespace {

struct PairingRequest {
    QString agentName;
    std::optional<QString> replacesSandboxId;
};
BOOST_DESCRIBE_STRUCT(PairingRequest, (), (agentName, replacesSandboxId))

struct PairingCode {
    QString pairingCode;
};
BOOST_DESCRIBE_STRUCT(PairingCode, (), (pairingCode))

struct Redemption {
    QString pairingCode;
    QString machineId;
    QString hostname;
};
BOOST_DESCRIBE_STRUCT(Redemption, (), (pairingCode, machineId, hostname))

QJsonValue allow(Service& service, const Call& call) {
    const auto request = call.body<PairingRequest>();
    const auto& agent = assistantOf(service, call);
    if (agent.computer || service.world.placeOf(agent.id).sandbox != request.replacesSandboxId)
        throw Refusal{409, "This agent runs elsewhere by now."};
    const auto expires = service.world.stamp(std::chrono::minutes(5));
    const auto code =
        service.runtimes.allow({.agent = agent.id, .workspace = request.agentName, .expires = expires});
    return QJsonObject{{"pairing_code", code}, {"expires_at", expires}};
}

QJsonObject identity(Service& service, const Account& agent) {
    return {{"assistant_id", *agent.assistant},
            {"conversation_id", service.chats.direct(*agent.owner, agent.id).id}};
}

/// Moves an agent to the computer on which the agent tool runs. The list of engines is made up.
QJsonValue redeem(Service& service, const Call& call) {
    const auto redemption = call.body<Redemption>();
    const auto& agent = service.runtimes.redeem(
        redemption.pairingCode, call.caller,
        {.client = newId(),
         .machine = redemption.machineId,
         .host = redemption.hostname,
         .engines = {{.id = "vyn"}, {.id = "codex", .auth = "sign_in_required"}, {.id = "claude_code"}}});
    return identity(service, agent);
}

QJsonValue setUp(Service& service, const Call& call) {
    const auto& agent = assistantOf(service, call);
    if (service.world.placeOf(agent.id).setup == "failed")
        service.runtimes.setUpInCloud(agent);
    return assistant(service, agent);
}

} // namespace

void serveRuntimes(Service& service) {
    auto& api = service.api;
    api.route("POST", "/me/assistants/{assistant}/setup",
              [&](const Call& call) { return setUp(service, call); });
    api.route("POST", "/me/assistants/{assistant}/runtime-pairings",
              [&](const Call& call) { return allow(service, call); });
    api.route("POST", "/me/assistant-runtime-pairings/cancel", [&](const Call& call) {
        service.runtimes.cancel(call.body<PairingCode>().pairingCode, call.caller);
        return QJsonObject();
    });
    // The agent tool sends these requests.
    api.route("GET", "/assistant-runtime-pairings/{code}", [&](const Call& call) {
        return identity(service, service.runtimes.agentFor(call.segment("code"), call.caller));
    });
    api.route("POST", "/assistant-runtime-pairings/redeem",
              [&](const Call& call) { return redeem(service, call); });
}

} // namespace service
