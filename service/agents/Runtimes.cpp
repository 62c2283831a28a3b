#include "Runtimes.h"

#include <QJsonDocument>
#include <QTimer>

namespace service {

Runtimes::Runtimes(Server& server, Sessions& sessions, World& world, const Hub& hub, Chats& chats,
                   Agents& agents)
    : sessions(sessions)
    , world(world)
    , hub(hub)
    , chats(chats)
    , agents(agents) {
    agents.handOver = [this](const Account& agent, const Message& question) { return ask(agent, question); };
    server.webSocket("/runtime", [this](Channel& channel) {
        const auto agent = std::make_shared<QString>();
        channel.onText = [this, &channel, agent](const QByteArray& text) { receive(channel, *agent, text); };
        channel.onClosed = [this, &channel, agent] {
            const auto known = connected.find(*agent);
            if (known == connected.end() || known->second != &channel)
                return;
            connected.erase(known);
            setAway(*agent, true);
            holdUnanswered(*agent);
        };
    });
    for (const auto& [id, sandbox] : world.sandboxes)
        if (sandbox.status == "starting")
            world.sandboxes.edit(id).status = "paused";
    // When the service starts, no agent's program is connected, and interrupted setups have failed.
    std::vector<QString> begun;
    for (const auto& [id, place] : world.places)
        begun.push_back(id);
    for (const auto& id : begun) {
        auto& place = world.places.edit(id);
        place.away = place.away || (world.accounts.find(id)->computer && place.bound);
        if (place.setup == "setting_up")
            place.setup = "failed";
    }
}

// Setting up

void Runtimes::awaitComputer(const Account& agent) {
    world.places.add({.id = agent.id, .away = true});
}

void Runtimes::setUpInCloud(const Account& agent) {
    auto place = world.placeOf(agent.id);
    if (!place.sandbox)
        place.sandbox = world.sandboxes.add({.id = newId(), .agent = agent.id}).id;
    place.setup = "setting_up";
    world.places.add(place);
    QTimer::singleShot(setupTime, this, [this, id = agent.id] {
        auto place = world.placeOf(id);
        if (place.setup != "setting_up")
            return;
        auto& sandbox = world.sandboxes.edit(*place.sandbox);
        sandbox.status = "running";
        sandbox.client = newId();
        place.setup = "cli_connected";
        place.bound = world.stamp();
        world.places.add(place);
        // Wait a little, as if the agent were looking around first.
        QTimer::singleShot(setupTime / 2, this, [this, id] { beginWork(id); });
    });
}

void Runtimes::greet(const QString& agent) {
    const auto& account = *world.accounts.find(agent);
    const auto& chat = chats.direct(*account.owner, agent);
    const auto& said = chats.history(chat.id);
    if (agents.answer &&
        std::ranges::none_of(said, [&](const auto* message) { return message->author == agent; }))
        agents.say(agent, chat.id, "Hi, I’m " + account.name + ". What shall we begin with?");
}

void Runtimes::beginWork(const QString& agent) {
    agents.deliverHeldMessages(agent);
    const auto& chat = chats.direct(*world.accounts.find(agent)->owner, agent);
    const auto& said = chats.history(chat.id);
    const auto unread = std::find_if(said.rbegin(), said.rend(), [&](const auto* message) {
                            return message->author == agent;
                        }).base();
    if (unread == said.end())
        return greet(agent);
    for (const auto* message : std::vector(unread, said.end()))
        agents.deliverToAgents(chat, *message);
}

// In the cloud

void Runtimes::boot(const QString& sandbox) {
    world.sandboxes.edit(sandbox).status = "starting";
    QTimer::singleShot(setupTime, this, [this, sandbox] {
        if (world.sandboxes.find(sandbox))
            world.sandboxes.edit(sandbox).status = "running";
    });
}

void Runtimes::bringToCloud(const Account& agent, const QString& sandbox) {
    auto& started = world.sandboxes.edit(sandbox);
    started.status = "running";
    started.client = started.client.value_or(newId());
    if (!agent.computer)
        return;
    world.places.add({.id = agent.id,
                      .sandbox = sandbox,
                      .left = std::exchange(world.accounts.edit(agent.id).computer, {}),
                      .away = true});
    if (const auto program = connected.extract(agent.id))
        program.mapped()->close(4001, "This agent has gone to another computer.");
    holdUnanswered(agent.id);
}

void Runtimes::bindToCloud(const Account& agent, const QString& sandbox) {
    world.places.add({.id = agent.id, .sandbox = sandbox, .bound = world.stamp()});
    beginWork(agent.id);
}

// Pairing

QString Runtimes::allow(Pairing pairing) {
    // Begin with a letter, so that the agent tool doesn't mistake the code for an option.
    const auto code = "p" + newSecret();
    pairings[code] = std::move(pairing);
    return code;
}

void Runtimes::cancel(const QString& code, const Account& owner) {
    const auto found = pairings.find(code);
    if (found != pairings.end() && world.accounts.find(found->second.agent)->owner == owner.id)
        pairings.erase(found);
}

const Account& Runtimes::agentFor(const QString& code, const Account& owner) const {
    const auto found = pairings.find(code);
    const bool counts = found != pairings.end() && found->second.expires > world.stamp();
    const auto* agent = counts ? world.accounts.find(found->second.agent) : nullptr;
    if (!agent || agent->owner != owner.id)
        throw Refusal{404, "This code no longer counts."};
    return *agent;
}

const Account& Runtimes::redeem(const QString& code, const Account& owner, Computer computer) {
    auto& agent = world.accounts.edit(agentFor(code, owner).id);
    computer.workspace = pairings.extract(code).mapped().workspace;
    if (const auto sandbox = world.placeOf(agent.id).sandbox)
        world.sandboxes.remove(*sandbox);
    // The agent can't be reached until its program has connected.
    world.places.add({.id = agent.id, .bound = world.stamp(), .away = true});
    agent.computer = std::move(computer);
    return agent;
}

// The agents' own programs

void Runtimes::receive(Channel& channel, QString& agent, const QByteArray& text) {
    const auto frame = QJsonDocument::fromJson(text).object();
    if (frame["type"] == "agent.connect")
        connectAgent(channel, agent, frame["payload"].toObject());
    else if (!agent.isEmpty())
        post(agent, frame["payload"].toObject());
    else
        channel.close(4001, "Connect first.");
}

void Runtimes::connectAgent(Channel& channel, QString& agent, const QJsonObject& payload) {
    const auto* owner = sessions.owner(payload["token"].toString());
    const auto found = std::ranges::find_if(world.accounts, [&](const auto& entry) {
        const auto& account = entry.second;
        return owner && account.owner == owner->id && account.computer &&
               account.assistant == payload["assistant_id"].toString() &&
               account.computer->machine == payload["machine_id"].toString();
    });
    if (found == world.accounts.end())
        return channel.close(4001, "This agent does not run here.");
    agent = found->first;
    connected[agent] = &channel;
    setAway(agent, false);
    channel.send(hub.message("agent.connected", {}));
    beginWork(agent);
}

void Runtimes::setAway(const QString& agent, bool away) {
    auto place = world.placeOf(agent);
    place.away = away;
    world.places.add(place);
}

void Runtimes::holdUnanswered(const QString& agent) {
    for (const auto& id : std::exchange(unanswered[agent], {}))
        if (const auto* question = world.messages.find(id))
            agents.deliverAgainLater(agent, *question);
}

/// Posts what an agent's program has written: an answer, or a message of its own.
void Runtimes::post(const QString& agent, const QJsonObject& payload) {
    const auto* question = world.messages.find(payload["message_id"].toString());
    unanswered[agent].erase(payload["message_id"].toString());
    const Chats::Draft said{
        .author = agent, .content = textContent(payload["text"].toString()), .role = "assistant"};
    if (!question)
        chats.post(chats.direct(*world.accounts.find(agent)->owner, agent), said);
    else if (world.chats.find(question->chat)->member(agent))
        agents.answerTo(*question, said);
}

bool Runtimes::ask(const Account& agent, const Message& question) {
    const auto known = connected.find(agent.id);
    if (known == connected.end())
        return false;
    unanswered[agent.id].insert(question.id);
    known->second->send(hub.message(
        "agent.message",
        {{"message_id", question.id}, {"text", textOf(question)}, {"engine", agent.computer->engine}}));
    return true;
}

} // namespace service
