#pragma once

#include "Chats.h"
#include "Notices.h"

#include <set>

namespace service {

/// Lets agents answer messages: all of those in their own chats, and those that mention them in groups.
class Agents : public QObject {
public:
    Agents(World& world, Hub& hub, Chats& chats, Notices& notices);

    /// Passes a message on to the agents that it is meant for, once each. Returns false if one of them can't
    /// be reached.
    bool deliverToAgents(const Chat& chat, const Message& message);
    /// Passes on the messages in groups that have arrived while the agent's computer was off.
    void deliverHeldMessages(const QString& agent);
    /// Call this if the agent's computer has disconnected before the answer. The agent gets the message again
    /// when it is back.
    void deliverAgainLater(const QString& agent, const Message& message);
    /// Posts a message from the agent after the time `thinkingTime`.
    void say(const QString& agent, const QString& chat, const QString& text);
    void answerTo(const Message& question, Chats::Draft answer);
    /// Posts a message from an agent. If it asks for a decision, also notifies the agent's owner.
    const Message& ask(const Chat& chat, Chats::Draft question);

    /// Returns the answer of an agent in Markdown. Without this function, agents don't answer.
    std::function<QString(const Account& agent, const Message& question)> answer;
    /// Returns what an agent does instead of answering, such as asking for a decision; nothing if it answers.
    std::function<std::optional<Chats::Draft>(const Account& agent, const Message& question)> act;
    /// Called when an agent has asked its owner for a decision.
    std::function<void(const Message& message)> onAsked;
    /// Called when the owner has made the decision that this message asks for.
    std::function<void(const Message& message)> onAnswered;
    /// Called when an agent has answered a message.
    std::function<void(const Message& question, const Message& answer)> onReplied;
    /// Agents begin to type after `hesitation`, and answer after `thinkingTime`.
    std::chrono::milliseconds hesitation{400};
    std::chrono::milliseconds thinkingTime{1600};
    /// Passes a message on to the agent's own program. Returns false if there is none.
    std::function<bool(const Account& agent, const Message& question)> handOver;
    /// Ids of additional agents that can't be reached.
    std::set<QString> unreachable;

private:
    bool isReachable(const QString& agent) const;
    bool listens(const QString& agent, const Chat& chat, const Message& message) const;
    void noteDelivery(const Message& message, const QString& agent);
    /// Returns the file that the message asks the agent to share. Clients always use the same sentence for
    /// that.
    const Media* fileAskedFor(const QString& agent, const Message& question) const;
    /// Makes the agent answer the message, unless it already does.
    void begin(const QString& agent, const Message& message);
    void reply(const QString& agent, const QString& question);

    World& world;
    Hub& hub;
    Chats& chats;
    Notices& notices;
    /// Pairs of a message and an agent that answers it.
    std::set<std::pair<QString, QString>> heard;
};

} // namespace service
