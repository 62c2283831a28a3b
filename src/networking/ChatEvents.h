#pragma once

#include "ChatEvent.h"
#include "ComputerChecks.h"
#include "Log.h"
#include "MacSession.h"
#include "OnlinePresence.h"

class WebSocket;

/// The realtime channel of one signed-in session: one socket, kept open for as long as `listen` runs.
class ChatEvents {
public:
    using Changed = std::function<void(const ChatEvent& event)>;

    ChatEvents();
    ~ChatEvents();

    /// Connects, and connects again, until the task is cancelled or the session has no token any longer.
    /// Every event is handed on in the order of its arrival, and "connected" and "disconnected" with them.
    Task<> listen(MacSession session, Changed changed);

    /// The conversations whose events the program wants.
    Task<> watch(QSet<QString> rooms);
    /// Never fails: a lost typing event does no harm.
    Task<> typing(QString room, bool active);
    Task<> signal(PeopleCallSignal::Outgoing signal);

    // Agents' computers. None when the service or the computer gave no answer.
    Task<std::optional<ComputerStatus>> computerStatus(VynConnection connection);
    Task<std::optional<bool>> connected(VynConnection connection);
    /// Without a choice the computer only looks at its engines again.
    Task<std::optional<RuntimeSnapshot>> updateRuntime(VynConnection connection, QString client,
                                                       std::optional<VynRuntime> choice, MacSession session);
    Task<> useVyn(QString client, MacSession session);

    OnlinePresence presence;

private:
    using Socket = std::shared_ptr<WebSocket>;
    struct Message {
        QString type;
        QJsonObject payload;
        QString requestID;
        std::optional<QString> client;
    };

    Task<> serve(Socket current, MacSession session, QString token, Changed changed);
    Task<> dispatch(Socket current, MacSession session, Changed changed, QJsonObject envelope);
    Task<> confirm(Socket current, MacSession session, Changed changed);
    Task<> keepAlive(Socket current);
    Task<> pause();
    Task<> send(Socket socket, Message message);

    static QString newID();
    void awaitReply(Socket current);
    void reconnect();
    void networkChanged(bool available);
    Task<> probe(Socket current);

    ComputerChecks computers;
    Log log{"ChatEvents"};
    Socket socket;
    QSet<QString> selected;
    QSet<QString> subscribed;
    Socket syncing;
    bool isConnected = false;
    std::optional<bool> networkAvailable;
    std::chrono::seconds retryDelay{1};
    std::optional<Answer<std::monostate>> backoff;
    /// Ends a connection on which nothing arrives. It is not moved on by further pings, so that they can't
    /// hide a dead socket.
    RunningTask replyDeadline;
    RunningTask probeTimeout;
    TaskScope scope;
};
