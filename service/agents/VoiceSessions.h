#pragma once

#include "Agents.h"
#include "CallProgram.h"

namespace service {

/// Calls between people and their agents. A program speaks for the agent, and gets the answers that the agent
/// writes in their chat.
class VoiceSessions : public QObject {
public:
    struct SessionRequest {
        QString sdp;
        QString conversationId;
        QString assistantId;
        QUuid attemptId;
        std::optional<QString> voice;
    };
    /// A piece of the transcript.
    struct Turn {
        QString chunkId;
        QString speaker;
        qint64 startMs = 0;
        qint64 endMs = 0;
        QString delta;
    };

    VoiceSessions(World& world, Chats& chats, Agents& agents);

    /// Starts a session. A repeated request gets the same response as the first. Throws a `Refusal` if the
    /// agent can't be called.
    void begin(const Account& caller, const SessionRequest& sessionRequest, const Reply& reply);
    /// Charges minutes of the caller's session, but none twice. Throws a `Refusal` if there aren't enough
    /// credits.
    void charge(const Account& caller, int minutes);
    /// Sends all events after the one with this id, including future ones.
    void listen(const VoiceSession& session, const QByteArray& after, const Stream& stream);
    void close(const VoiceSession& session);
    void note(const VoiceSession& session, const Turn& turn);
    /// Throws a `Refusal` if the session doesn't belong to the caller.
    const VoiceSession& session(const QString& id, const Account& caller) const;
    /// Finds a session by the id that the client has chosen. Returns null if there is none.
    const VoiceSession* find(const QString& attempt, const Account& caller) const;

    /// The path of the program that speaks in calls. If it is empty, neither agents nor sample people answer
    /// calls.
    QString program;

private:
    /// The state of a session that isn't stored.
    struct Line {
        std::unique_ptr<CallProgram> program;
        /// The session description (SDP) of the agent, and the requests that wait for it.
        QString sdp;
        std::vector<Reply> waiting;
        std::vector<QJsonObject> events;
        std::vector<Stream> listeners;
    };

    QJsonObject answerOf(const QString& session) const;
    /// Informs the client that the agent has hung up.
    void hangUp(const QString& session);
    void report(const Message& question, const Message& answer);
    void sendEvent(Line& line, const QJsonObject& event);
    /// The current session of this account, or null.
    const VoiceSession* openSession(const QString& account) const;

    World& world;
    Chats& chats;
    std::map<QString, Line> lines;
};
BOOST_DESCRIBE_STRUCT(VoiceSessions::SessionRequest, (), (sdp, conversationId, assistantId, attemptId, voice))
BOOST_DESCRIBE_STRUCT(VoiceSessions::Turn, (), (chunkId, speaker, startMs, endMs, delta))

} // namespace service
