#include "ManagedAgents.h"

#include "Areas.h"
#include "Decisions.h"
#include "KeptFiles.h"
#include "People.h"
#include "Profiles.h"

#include <algorithm>

namespace service {

namespace {

struct AgentChange {
    std::optional<QString> displayName;
    std::optional<QString> username;
    std::optional<QString> bio;
    std::optional<int> visibility;
};
BOOST_DESCRIBE_STRUCT(AgentChange, (), (displayName, username, bio, visibility))

struct Target {
    QString kind;
};
BOOST_DESCRIBE_STRUCT(Target, (), (kind))

struct Runtime {
    QString runtime;
    Target runtimeTarget;
};
BOOST_DESCRIBE_STRUCT(Runtime, (), (runtime, runtimeTarget))

struct AgentCreation {
    QString displayName;
    bool createAgentUser;
    bool createSandbox;
    QString requestId;
    std::optional<Runtime> settings;
};
BOOST_DESCRIBE_STRUCT(AgentCreation, (), (displayName, createAgentUser, createSandbox, requestId, settings))

std::vector<const Account*> agentsOf(const Service& service, const Account& owner) {
    std::vector<const Account*> agents;
    for (const auto& [id, account] : service.world.accounts)
        if (account.owner == owner.id)
            agents.push_back(&account);
    std::ranges::sort(agents, {}, &Account::name);
    return agents;
}

} // namespace

const Account& agentOf(const Service& service, const Call& call) {
    const auto* agent = service.world.accounts.find(call.segment("agent"));
    if (!agent || agent->owner != call.caller.id)
        throw Refusal{404, "There is no such agent."};
    return *agent;
}

namespace {

bool isPrimary(const World& world, const Account& agent) {
    const auto* settings = world.settings.find(*agent.owner);
    return settings && settings->primaryAssistantId == agent.assistant;
}

QJsonObject profile(const Service& service, const Account& agent) {
    return {{"id", agent.id},
            {"creator_user_id", *agent.owner},
            {"user_type", 1},
            {"is_active", true},
            {"display_name", agent.name},
            {"username", agent.username},
            {"bio", agent.bio},
            {"avatar_url", service.wire.pictureUrl(agent)},
            {"visibility", service.contacts.discovery(agent).visibility}};
}

QJsonObject targetOf(const Computer& computer, const QString& chat) {
    return {{"kind", "local"},
            {"agent_name", computer.workspace},
            {"machine_id", computer.machine},
            {"conversation_id", chat}};
}

/// Where the agent runs.
QJsonObject settingsOf(const Account& agent, const AgentPlace& place, const QString& chat) {
    QJsonObject settings{{"runtime", "cli"}, {"cli_bound", agent.computer.has_value()}};
    if (agent.computer)
        settings["runtime_target"] = targetOf(*agent.computer, chat);
    else if (place.sandbox && place.bound)
        settings["runtime_target"] =
            QJsonObject{{"kind", "sandbox"}, {"sandbox_id", *place.sandbox}, {"conversation_id", chat}};
    if (place.left)
        settings["left_runtime_target"] = targetOf(*place.left, chat);
    if (place.bound)
        settings["runtime_bound_at"] = *place.bound;
    return settings;
}

std::optional<QJsonObject> stateOf(const AgentPlace& place) {
    return place.setup ? std::optional(QJsonObject{{"state", *place.setup}}) : std::nullopt;
}

} // namespace

QJsonObject assistant(Service& service, const Account& agent) {
    const auto place = service.world.placeOf(agent.id);
    const auto* const known = agent.unasked == true ? service.chats.knownDirect(*agent.owner, agent.id)
                                                    : &service.chats.direct(*agent.owner, agent.id);
    const auto chat = known ? std::optional(known->id) : std::nullopt;
    return {{"id", *agent.assistant},
            {"is_primary", isPrimary(service.world, agent)},
            {"user_id", *agent.owner},
            {"creator_user_id", *agent.owner},
            {"account_user_id", agent.id},
            {"conversation_id", toJson(chat)},
            {"display_name", agent.name},
            {"agent_user", QJsonObject{{"id", agent.id},
                                       {"display_name", agent.name},
                                       {"username", agent.username},
                                       {"avatar_url", service.wire.pictureUrl(agent)}}},
            {"sandbox_id", toJson(place.sandbox)},
            {"setup_state", toJson(stateOf(place))},
            {"settings", settingsOf(agent, place, chat.value_or(QString()))}};
}

const Account& assistantOf(const Service& service, const Call& call) {
    for (const auto* agent : agentsOf(service, call.caller))
        if (agent->assistant == call.segment("assistant").toLower())
            return *agent;
    throw Refusal{404, "There is no such agent."};
}

namespace {

QJsonValue assistants(Service& service, const Call& call) {
    const auto wanted = call.parameter("assistant_id");
    QJsonArray list;
    for (const auto* agent : agentsOf(service, call.caller))
        if (wanted.isEmpty() || agent->assistant == wanted.toLower())
            list.append(assistant(service, *agent));
    return list;
}

QString freeUsername(const World& world, const QString& name) {
    QString username;
    for (const auto letter : foldedForSearch(name).simplified())
        username += letter.isLetterOrNumber() && letter.unicode() < 128 ? letter : QChar('-');
    username = username.left(40);
    if (username.size() < 3 || username.startsWith('-') || username.endsWith('-'))
        username = "agent-" + newId().left(8);
    return world.accountNamed(username) ? username + '-' + newId().left(4) : username;
}

QJsonValue create(Service& service, const Call& call) {
    const auto creation = call.body<AgentCreation>();
    const auto name = creation.displayName.trimmed();
    if (name.isEmpty() || name.toUcs4().size() > 100 || name.contains(QChar('\0')))
        throw Problem{400, "assistant_create_invalid_name", "Use 1 to 100 characters.", {}};
    // The id of the request becomes that of the agent, so that a repeated request doesn't create a second
    // agent.
    const auto id = creation.requestId.toLower();
    if (QUuid(id).isNull())
        throw Refusal{400, "The request has no id."};
    const auto* known = service.world.accounts.find(id);
    if (known && known->owner != call.caller.id)
        throw Refusal{409, "This request id is taken."};
    if (known)
        return assistant(service, *known);
    const auto& agent = service.world.accounts.add({.id = id,
                                                    .name = name,
                                                    .username = freeUsername(service.world, name),
                                                    .owner = call.caller.id,
                                                    .assistant = newId()});
    if (creation.createSandbox)
        service.runtimes.setUpInCloud(agent);
    else if (creation.settings)
        service.runtimes.awaitComputer(agent);
    service.hub.sendEvent({call.caller.id}, "inbox.updated", {});
    return assistant(service, agent);
}

QJsonValue changeAgent(Service& service, const Call& call) {
    const auto change = call.body<AgentChange>();
    const auto& agent = agentOf(service, call);
    checkNames(service.world, agent, change.displayName, change.username);
    if (change.bio && change.bio->toUcs4().size() > 500)
        throw Refusal{400, "Use up to 500 characters."};
    if (change.visibility) {
        if (*change.visibility < 0 || *change.visibility > 2 ||
            (*change.visibility == 0 && isPrimary(service.world, agent)))
            throw Refusal{400, "This visibility can’t be chosen."};
        auto discovery = service.contacts.discovery(agent);
        discovery.visibility = *change.visibility;
        service.world.discoveries.add(discovery);
    }
    auto& changed = service.world.accounts.edit(agent.id);
    changed.name = change.displayName.value_or(changed.name);
    changed.username = change.username.value_or(changed.username);
    changed.bio = change.bio.value_or(changed.bio);
    service.hub.sendEvent({call.caller.id}, "inbox.updated", {});
    return profile(service, changed);
}

QJsonValue changePicture(Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto& picture = keepFile(service.world, call);
    if (!picture.width)
        throw Refusal{400, "This is no picture."};
    service.world.accounts.edit(agent.id).picture = picture.id;
    service.hub.sendEvent({call.caller.id}, "inbox.updated", {});
    return profile(service, agent);
}

bool isOpen(const World& world, const QJsonObject& decision) {
    const auto expires = decision["expires_at"].toString();
    return decision["status"] == "pending" && (expires.isEmpty() || expires > world.stamp());
}

/// Lists what this agent has asked the caller, the newest first.
QJsonValue asks(const Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const bool history = call.parameter("state") == "history";
    std::vector<const Message*> found;
    for (const auto& [id, chat] : service.world.chats)
        if (chat.member(agent.id))
            for (const auto* message : service.chats.history(id))
                if (const auto decision = decisionOf(*message);
                    message->author == agent.id && decision["creator_user_id"] == call.caller.id &&
                    isOpen(service.world, decision) != history)
                    found.push_back(message);
    std::ranges::sort(found, std::greater(), &Message::created);
    return pageOf(call, found, [&](const Message& message) {
        const auto& chat = *service.world.chats.find(message.chat);
        return QJsonObject{
            {"id", message.id},
            {"agent_user_id", agent.id},
            {"conversation_id", message.chat},
            {"content", service.wire.content(message)},
            {"created_at", message.created},
            {"can_answer", !history},
            {"card_available",
             chat.member(call.caller.id) && service.chats.isVisible(message, *chat.member(call.caller.id))}};
    });
}

QJsonObject grant(const Account& agent, const QString& provider) {
    return {{"agent_user_id", agent.id}, {"provider", provider}, {"source", "creator"}};
}

QJsonValue grants(const Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    QJsonArray grants;
    for (const auto& provider : service.world.policyOf(agent.id).grants)
        grants.append(grant(agent, provider));
    return QJsonObject{{"agent_user_id", agent.id}, {"grants", grants}};
}

QJsonValue changeGrant(Service& service, const Call& call, bool granted) {
    const auto& agent = agentOf(service, call);
    const auto provider = call.segment("provider");
    if (granted && !service.world.connections.find(call.caller.id + ' ' + provider))
        throw Refusal{409, "Connect this service first."};
    service.world.grant(agent.id, provider, granted);
    return grant(agent, provider);
}

} // namespace

void serveAgents(Service& service) {
    auto& api = service.api;
    const QByteArray agent = "/users/me/agents/{agent}";
    api.route("GET", "/me/assistants", [&](const Call& call) { return assistants(service, call); });
    api.route("POST", "/me/assistants", [&](const Call& call) { return create(service, call); });
    api.route("POST", "/me/assistants/{assistant}/conversation", [&](const Call& call) {
        const auto& agent = assistantOf(service, call);
        return QJsonObject{{"conversation_id", service.chats.direct(call.caller.id, agent.id).id}};
    });
    api.route("GET", "/users/me/agents", [&](const Call& call) {
        QJsonArray agents;
        for (const auto* own : agentsOf(service, call.caller))
            agents.append(profile(service, *own));
        return QJsonObject{{"agents", agents}};
    });
    api.route("PATCH", agent, [&](const Call& call) { return changeAgent(service, call); });
    api.upload("POST", agent + "/avatar", [&](const Call& call) { return changePicture(service, call); });
    api.route("GET", agent + "/asks", [&](const Call& call) { return asks(service, call); });
    api.route("GET", agent + "/integration-grants", [&](const Call& call) { return grants(service, call); });
    api.route("PUT", agent + "/integration-grants/{provider}",
              [&](const Call& call) { return changeGrant(service, call, true); });
    api.route("DELETE", agent + "/integration-grants/{provider}",
              [&](const Call& call) { return changeGrant(service, call, false); });
}

} // namespace service
