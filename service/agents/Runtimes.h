#pragma once

#include "Agents.h"

namespace service {

/// Manages where agents run: on their owners' computers, whose agent tool connects to "/runtime", or in the
/// cloud.
class Runtimes : public QObject {
public:
    Runtimes(Server& server, Sessions& sessions, World& world, const Hub& hub, Chats& chats, Agents& agents);

    /// Makes the agent unreachable until a computer of its owner has connected.
    void awaitComputer(const Account& agent);
    /// Creates a cloud computer for the agent, which takes `setupTime`.
    void setUpInCloud(const Account& agent);

    /// Starts a cloud computer, which takes `setupTime`.
    void boot(const QString& sandbox);
    /// Starts the agent's program on the cloud computer, and disconnects its owner's computer.
    void bringToCloud(const Account& agent, const QString& sandbox);
    /// Makes the cloud computer the one on which the agent runs.
    void bindToCloud(const Account& agent, const QString& sandbox);

    struct Pairing {
        QString agent;
        QString workspace;
        QString expires;
    };
    /// Returns a code for the agent tool. When the tool redeems it, the agent moves to the tool's computer,
    /// and its cloud computer is deleted.
    QString allow(Pairing pairing);
    void cancel(const QString& code, const Account& owner);
    /// Returns the agent that the code is for. Throws a `Refusal` if the code has expired.
    const Account& agentFor(const QString& code, const Account& owner) const;
    const Account& redeem(const QString& code, const Account& owner, Computer computer);

    std::chrono::milliseconds setupTime{6000};

private:
    void receive(Channel& channel, QString& agent, const QByteArray& text);
    void connectAgent(Channel& channel, QString& agent, const QJsonObject& payload);
    void setAway(const QString& agent, bool away);
    void post(const QString& agent, const QJsonObject& payload);
    bool ask(const Account& agent, const Message& question);
    /// Call this when the agent's program has disconnected. The agent gets the unanswered messages again
    /// later.
    void holdUnanswered(const QString& agent);
    void greet(const QString& agent);
    /// Makes the agent answer what its owner has written since the agent's last message. A new agent says
    /// hello if there is nothing to answer.
    void beginWork(const QString& agent);

    Sessions& sessions;
    World& world;
    const Hub& hub;
    Chats& chats;
    Agents& agents;
    /// Open pairings, by their codes.
    std::map<QString, Pairing> pairings;
    /// The connections of the agents' own programs, by the agents' ids.
    std::map<QString, Channel*> connected;
    /// The messages that these programs still have to answer, by the agents' ids.
    std::map<QString, std::set<QString>> unanswered;
};

} // namespace service
