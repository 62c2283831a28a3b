#pragma once

#include "Chats.h"
#include "Notices.h"

#include <set>

namespace service {

/// Lets agents answer what they are asked: everything in their own chats, and where they are mentioned in a
/// group.
class Agents : public QObject {
public:
    Agents(World& world, Hub& hub, Chats& chats, Notices& notices);

    /// Hands the message to the agents that it is meant for, once. False when one of them can't be reached.
    bool hear(const Chat& chat, const Message& message);
    /// What has waited for the agent in groups while its computer was off.
    void hearHeld(const QString& agent);
    /// The agent's computer has gone before the answer: it hears the message again when it is back.
    void hold(const QString& agent, const Message& message);
    /// Says this in a while.
    void say(const QString& agent, const QString& chat, const QString& text);
    /// Posts the answer to a question.
    void answerTo(const Message& question, Chats::Draft answer);
    /// Posts what an agent asks its owner, and lets the owner know.
    const Message& ask(const Chat& chat, Chats::Draft question);

    /// What an agent says, in markdown. Without it agents are silent.
    std::function<QString(const Account& agent, const Message& question)> answer;
    /// What an agent does instead of answering, such as to ask for a decision. None when it answers.
    std::function<std::optional<Chats::Draft>(const Account& agent, const Message& question)> act;
    /// This message waits for its owner's decision.
    std::function<void(const Message& message)> onAsked;
    /// The owner has decided what this message asks.
    std::function<void(const Message& message)> onAnswered;
    /// An agent has said this to that.
    std::function<void(const Message& question, const Message& answer)> onReplied;
    /// They begin to type after the first, and answer after the second.
    std::chrono::milliseconds hesitation{400};
    std::chrono::milliseconds thought{1600};
    /// Hands the question to the agent's own program. False when there is none.
    std::function<bool(const Account& agent, const Message& question)> handOver;
    /// Ids of further agents whose computer is off.
    std::set<QString> unreachable;

private:
    bool isReachable(const QString& agent) const;
    bool listens(const QString& agent, const Chat& chat, const Message& message) const;
    void noteDelivery(const Message& message, const QString& agent);
    /// A file on its computer that the agent is asked to share, by the words of the client's request.
    const Media* fileAskedFor(const QString& agent, const Message& question) const;
    /// The agent thinks of an answer, once.
    void begin(const QString& agent, const Message& message);
    void reply(const QString& agent, const QString& question);

    World& world;
    Hub& hub;
    Chats& chats;
    Notices& notices;
    /// Messages, and the agents that answer them.
    std::set<std::pair<QString, QString>> heard;
};

} // namespace service
