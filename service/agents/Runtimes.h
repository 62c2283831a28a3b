#pragma once

#include "Agents.h"

namespace service {

/// Where agents run: on their owners' computers, whose agent tool connects at "/runtime", or in the cloud.
class Runtimes : public QObject {
public:
    Runtimes(Server& server, Sessions& sessions, World& world, const Hub& hub, Chats& chats, Agents& agents);

    /// The agent waits for a computer of its owner's.
    void awaitComputer(const Account& agent);
    /// Makes the agent a computer in the cloud. That takes a while.
    void setUpInCloud(const Account& agent);

    /// The computer in the cloud runs after a while.
    void boot(const QString& sandbox);
    /// The agent has a program there now, and leaves its owner's computer.
    void bringToCloud(const Account& agent, const QString& sandbox);
    /// It runs there from now on.
    void bindToCloud(const Account& agent, const QString& sandbox);

    struct Pairing {
        QString agent;
        QString workspace;
        QString expires;
    };
    /// The agent tool that shows the code takes the agent over, and its computer in the cloud goes.
    QString allow(Pairing pairing);
    void cancel(const QString& code, const Account& owner);
    /// The agent that the code is for. Refuses one that no longer counts.
    const Account& agentFor(const QString& code, const Account& owner) const;
    const Account& redeem(const QString& code, const Account& owner, Computer computer);

    std::chrono::milliseconds setupTime{6000};

private:
    void receive(Channel& channel, QString& agent, const QByteArray& text);
    void connectAgent(Channel& channel, QString& agent, const QJsonObject& payload);
    void setAway(const QString& agent, bool away);
    void post(const QString& agent, const QJsonObject& payload);
    bool ask(const Account& agent, const Message& question);
    /// Its program has gone with these questions.
    void holdUnanswered(const QString& agent);
    void greet(const QString& agent);
    /// Answers what its owner has written since its last words; a new agent that was told nothing says hello.
    void beginWork(const QString& agent);

    Sessions& sessions;
    World& world;
    const Hub& hub;
    Chats& chats;
    Agents& agents;
    /// By their codes.
    std::map<QString, Pairing> pairings;
    /// The agents' own programs.
    std::map<QString, Channel*> connected;
    /// The messages that these programs have been handed.
    std::map<QString, std::set<QString>> unanswered;
};

} // namespace service
