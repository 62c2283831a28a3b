#include "Hub.h"

#include <QJsonDocument>

namespace service {

using namespace std::chrono_literals;

/// A message from a client.
struct Frame {
    int v = 0;
    QString id;
    QString type;
    QString kind;
    QString ts;
    QString requestId;
    QJsonObject payload;
    std::optional<QJsonObject> target;

    template <class Payload>
    Payload read() const {
        return bodyOf<Payload>(payload);
    }
};
BOOST_DESCRIBE_STRUCT(Frame, (), (v, id, type, kind, ts, requestId, payload, target))

namespace {

constexpr auto leaseTime = 60s;
constexpr int tokenRejected = 4001;

struct Credentials {
    QString token;
    QString identityScope;
};
BOOST_DESCRIBE_STRUCT(Credentials, (), (token, identityScope))

struct ChatName {
    QString conversationId;
};
BOOST_DESCRIBE_STRUCT(ChatName, (), (conversationId))

struct Watched {
    std::vector<QUuid> userIds;
    QString eventType;
};
BOOST_DESCRIBE_STRUCT(Watched, (), (userIds, eventType))

struct EngineChoice {
    QString agentType;
    std::optional<bool> refreshOnly;
};
BOOST_DESCRIBE_STRUCT(EngineChoice, (), (agentType, refreshOnly))

void require(bool condition, const QString& problem) {
    if (!condition)
        throw Refusal{400, problem};
}

QJsonObject readiness(const Computer& computer) {
    return {{"version", 1}, {"engines", toJson(computer.engines, Keys::snakeCase)}};
}

} // namespace

Hub::Hub(Server& server, Sessions& sessions, World& world)
    : sessions(sessions)
    , world(world) {
    server.webSocket("/ws", [this](Channel& channel) {
        auto& client = clients[&channel];
        client.channel = &channel;
        channel.onText = [this, &client](const QByteArray& text) { receive(client, text); };
        channel.onClosed = [this, &channel] { removeClient(&channel); };
    });
}

void Hub::receive(Client& client, const QByteArray& text) {
    static const std::map<QString, void (Hub::*)(Client&, const Frame&)> handlers{
        {"auth", &Hub::signIn},
        {"ping", &Hub::pong},
        {"subscribe", &Hub::subscribe},
        {"unsubscribe", &Hub::subscribe},
        {"typing.started", &Hub::type},
        {"typing.stopped", &Hub::type},
        {"user.presence.subscribe", &Hub::watchPresence},
        {"call.signal", &Hub::passCallSignal},
        {"agent.list", &Hub::listComputers},
        {"agent.runtime.set", &Hub::setEngine}};
    Frame frame;
    try {
        frame = bodyOf<Frame>(QJsonDocument::fromJson(text).object());
        const auto handler = handlers.find(frame.type);
        const bool isEvent = frame.type.startsWith("typing.") || frame.type == "call.signal";
        require(frame.v == 1, "Unknown version");
        require(handler != handlers.end(), "Unknown type: " + frame.type);
        require(frame.kind == (isEvent ? "event" : "request"), "Wrong kind: " + frame.kind);
        if (client.account.isEmpty() && frame.type != "auth")
            throw Refusal{401, "Sign in first."};
        (this->*handler->second)(client, frame);
    } catch (const Refusal& refusal) {
        auto error = message("error", {{"status", refusal.status}, {"message", refusal.detail}});
        error["request_id"] = frame.requestId;
        error["ok"] = false;
        client.channel->send(error);
    }
}

void Hub::signIn(Client& client, const Frame& frame) {
    const auto credentials = frame.read<Credentials>();
    require(credentials.identityScope == "actor", "Unknown identity_scope");
    const auto* account = sessions.owner(credentials.token);
    if (!account)
        return client.channel->close(tokenRejected, "The token was rejected.");
    const bool wasOnline = isOnline(account->id);
    client.account = account->id;
    // A real client replaces the simulated presence of this account.
    if (account->present)
        world.accounts.edit(account->id).present = false;
    answer(client, frame, "connected", {{"user_id", account->id}});
    if (!wasOnline)
        presenceChanged(account->id);
}

void Hub::pong(Client& client, const Frame& frame) {
    answer(client, frame, "pong");
}

void Hub::subscribe(Client& client, const Frame& frame) {
    const auto chat = frame.read<ChatName>().conversationId;
    if (frame.type == "subscribe")
        client.chats.insert(chatOf(client, chat).id);
    else
        client.chats.erase(chat);
    answer(client, frame, frame.type);
}

void Hub::type(Client& client, const Frame& frame) {
    const auto& chat = chatOf(client, frame.read<ChatName>().conversationId);
    notifyChat(chat, frame.type, {{"user_id", client.account}}, client.account, true);
}

void Hub::watchPresence(Client& client, const Frame& frame) {
    const auto watched = frame.read<Watched>();
    require(watched.eventType == "user_presence_update", "Unknown event_type: " + watched.eventType);
    const std::chrono::milliseconds present(world.now().toMSecsSinceEpoch());
    client.lease = Lease{.request = frame.requestId, .expires = present + leaseTime};
    for (const auto& id : watched.userIds)
        client.lease->accounts.insert(id.toString(QUuid::WithoutBraces));
    answer(client, frame, frame.type);
    for (const auto& account : client.lease->accounts)
        if (isOnline(account, client.account))
            sendPresence(client, account);
}

void Hub::passCallSignal(Client& client, const Frame& frame) {
    onCallSignal(client.account, frame.payload, *client.channel);
}

void Hub::listComputers(Client& client, const Frame& frame) {
    QJsonArray agents;
    for (const auto& [id, account] : world.accounts) {
        if (account.owner != client.account || !account.computer || !world.isReachable(id))
            continue;
        const auto& computer = *account.computer;
        const auto chat = std::ranges::find_if(world.chats, [&](const auto& entry) {
            return !entry.second.isGroup() && entry.second.member(id) && entry.second.member(client.account);
        });
        agents.append(QJsonObject{
            {"client_id", computer.client},
            {"status", "idle"},
            {"is_sandbox", false},
            {"metadata", QJsonObject{{"assistant_id", account.assistant.value_or(QString())},
                                     {"machine_id", computer.machine},
                                     {"primary_conversation_id",
                                      chat == world.chats.end() ? QJsonValue() : QJsonValue(chat->first)},
                                     {"agent_name", computer.workspace},
                                     {"hostname", computer.host},
                                     {"agent_type", computer.engine},
                                     {"engine_readiness", readiness(computer)}}}});
    }
    answer(client, frame, frame.type, {{"agents", agents}});
}

void Hub::setEngine(Client& client, const Frame& frame) {
    const auto choice = frame.read<EngineChoice>();
    const auto target = frame.target.value_or(QJsonObject())["client_id"].toString();
    const auto found = std::ranges::find_if(world.accounts, [&](const auto& entry) {
        return entry.second.owner == client.account && entry.second.computer &&
               entry.second.computer->client == target && world.isReachable(entry.first);
    });
    if (found == world.accounts.end())
        return setCloudEngine(client, frame);
    const auto& engines = found->second.computer->engines;
    const auto engine = std::ranges::find(engines, choice.agentType, &Engine::id);
    require(engine != engines.end() && engine->installed,
            "This engine is not installed: " + choice.agentType);
    if (!choice.refreshOnly.value_or(false))
        world.accounts.edit(found->first).computer->engine = choice.agentType;
    const auto& computer = *found->second.computer;
    answer(client, frame, frame.type,
           {{"client_id", computer.client},
            {"agent_type", computer.engine},
            {"engine_readiness", readiness(computer)}});
}

void Hub::setCloudEngine(const Client& client, const Frame& frame) {
    const auto choice = frame.read<EngineChoice>();
    const auto target = frame.target.value_or(QJsonObject())["client_id"].toString();
    const auto found = std::ranges::find_if(world.sandboxes, [&](const auto& entry) {
        return entry.second.client == target &&
               world.accounts.find(entry.second.agent)->owner == client.account;
    });
    if (found == world.sandboxes.end())
        throw Refusal{404, "This computer is not connected."};
    if (!choice.refreshOnly.value_or(false))
        world.sandboxes.edit(found->first).engine = choice.agentType;
    answer(client, frame, frame.type, {{"client_id", target}, {"agent_type", found->second.engine}});
}

const Chat& Hub::chatOf(const Client& client, const QString& id) const {
    const auto* chat = world.chats.find(id);
    if (!chat || !chat->member(client.account))
        throw Refusal{403, "This chat is not available to you."};
    return *chat;
}

QJsonObject Hub::message(const QString& type, const QJsonObject& payload) const {
    return {{"v", 1},       {"id", newId()},       {"kind", "event"},
            {"type", type}, {"ts", world.stamp()}, {"payload", payload}};
}

void Hub::answer(const Client& client, const Frame& frame, const QString& type,
                 const QJsonObject& payload) const {
    auto reply = message(type, payload);
    reply["kind"] = "response";
    reply["request_id"] = frame.requestId;
    reply["ok"] = true;
    client.channel->send(reply);
}

void Hub::sendEvent(const std::vector<QString>& accounts, const QString& type, const QJsonObject& payload,
                    const Channel* except) {
    if (clients.empty())
        return;
    const auto event = message(type, payload);
    for (const auto& [channel, client] : clients)
        if (channel != except && std::ranges::count(accounts, client.account))
            client.channel->send(event);
}

void Hub::notifyChat(const Chat& chat, const QString& type, QJsonObject payload, const QString& exceptAccount,
                     bool watching) {
    payload["conversation_id"] = chat.id;
    const auto event = message(type, payload);
    for (const auto& [channel, client] : clients)
        if (!client.account.isEmpty() && client.account != exceptAccount && chat.member(client.account) &&
            (!watching || client.chats.contains(chat.id)))
            client.channel->send(event);
}

bool Hub::isOnline(const QString& id) const {
    const auto* account = world.accounts.find(id);
    if (const auto* settings = world.settings.find(id); settings && !settings->showOnlineStatus)
        return false;
    return (account && account->present) || !channels(id).empty();
}

bool Hub::isOnline(const QString& account, const QString& watcher) const {
    return isOnline(account) && !world.isBlocked(account, watcher);
}

void Hub::setPresent(const QString& account, bool present) {
    world.accounts.edit(account).present = present;
    presenceChanged(account);
}

void Hub::presenceChanged(const QString& account) {
    for (auto& [channel, client] : clients)
        if (client.lease && client.lease->accounts.contains(account))
            sendPresence(client, account);
}

void Hub::sendPresence(Client& client, const QString& account) {
    if (client.lease->expires.count() < world.now().toMSecsSinceEpoch())
        return invalidatePresence(client.account);
    auto update = message("user_presence_update",
                          {{"user_id", account}, {"is_online", isOnline(account, client.account)}});
    update["request_id"] = client.lease->request;
    update["seq"] = ++client.lease->sequence;
    client.channel->send(update);
}

void Hub::invalidatePresence(const QString& watcher) {
    for (auto& [channel, client] : clients) {
        if (client.account != watcher || !client.lease)
            continue;
        auto invalidation = message("user.presence.invalidated", {});
        invalidation["request_id"] = client.lease->request;
        client.channel->send(invalidation);
        client.lease.reset();
    }
}

std::vector<Channel*> Hub::channels(const QString& account) const {
    std::vector<Channel*> found;
    for (const auto& [channel, client] : clients)
        if (client.account == account)
            found.push_back(client.channel);
    return found;
}

bool Hub::isWatched(const Chat& chat) const {
    return std::ranges::any_of(clients,
                               [&](const auto& entry) { return entry.second.chats.contains(chat.id); });
}

void Hub::removeClient(const Channel* channel) {
    const auto client = clients.extract(channel);
    if (client && !client.mapped().account.isEmpty() && !isOnline(client.mapped().account))
        presenceChanged(client.mapped().account);
}

} // namespace service
