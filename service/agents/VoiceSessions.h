#pragma once

#include "Agents.h"
#include "CallProgram.h"

namespace service {

/// People talk with their agents: a program speaks for the agent, and what it asks for in their chat comes
/// back to it as updates.
class VoiceSessions : public QObject {
public:
    struct Wish {
        QString sdp;
        QString conversationId;
        QString assistantId;
        QUuid attemptId;
        std::optional<QString> voice;
    };
    /// Something that was said.
    struct Turn {
        QString chunkId;
        QString speaker;
        qint64 startMs = 0;
        qint64 endMs = 0;
        QString delta;
    };

    VoiceSessions(World& world, Chats& chats, Agents& agents);

    /// A repeated wish gets the answer of the first. Throws a `Refusal`.
    void begin(const Account& caller, const Wish& wish, const Reply& reply);
    /// Charges a minute of the caller's session, once. Refuses when the credits are used up.
    void charge(const Account& caller, int minutes);
    /// What has happened after the event with this id, and what will.
    void listen(const VoiceSession& session, const QByteArray& after, const Stream& stream);
    void close(const VoiceSession& session);
    void note(const VoiceSession& session, const Turn& turn);
    /// Refuses what isn't the caller's.
    const VoiceSession& session(const QString& id, const Account& caller) const;
    /// By the client's own id. Null when there is none.
    const VoiceSession* find(const QString& attempt, const Account& caller) const;

    /// Speaks in calls. Without it nobody of the sample world can be called.
    QString program;

private:
    /// What lasts as long as the service runs.
    struct Line {
        std::unique_ptr<CallProgram> program;
        /// The agent's own description, and who waits for it.
        QString sdp;
        std::vector<Reply> waiting;
        std::vector<QJsonObject> events;
        std::vector<Stream> listeners;
    };

    QJsonObject answerOf(const QString& session) const;
    /// The program has ended by itself.
    void hangUp(const QString& session);
    void report(const Message& question, const Message& answer);
    void tell(Line& line, const QJsonObject& event);
    /// The one that this account has at the moment.
    const VoiceSession* openSession(const QString& account) const;

    World& world;
    Chats& chats;
    std::map<QString, Line> lines;
};
BOOST_DESCRIBE_STRUCT(VoiceSessions::Wish, (), (sdp, conversationId, assistantId, attemptId, voice))
BOOST_DESCRIBE_STRUCT(VoiceSessions::Turn, (), (chunkId, speaker, startMs, endMs, delta))

} // namespace service
