#pragma once

#include "Chats.h"

#include <set>

namespace service {

/// Lets agents answer what they are asked: everything in their own chats, and where they are mentioned in a
/// group.
class Agents : public QObject {
public:
    Agents(World& world, Hub& hub, Chats& chats);

    /// Hands the message to the agents that it is meant for, once. False when one of them can't be reached.
    bool hear(const Chat& chat, const Message& message);

    /// What an agent says, in markdown. Without it agents are silent.
    std::function<QString(const Account& agent, const Message& question)> answer;
    /// They begin to type after the first, and answer after the second.
    std::chrono::milliseconds hesitation{400};
    std::chrono::milliseconds thought{1600};
    /// Ids of agents whose computer is off.
    std::set<QString> unreachable;

private:
    void reply(const QString& agent, const QString& question);

    World& world;
    Hub& hub;
    Chats& chats;
    std::set<QString> heard;
};

} // namespace service
