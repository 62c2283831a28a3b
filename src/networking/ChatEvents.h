#pragma once

#include "Answer.h"
#include "ChatEvent.h"
#include "Log.h"
#include "OnlinePresence.h"
#include "Session.h"

class WebSocket;

/// The realtime channel of one signed-in session: one socket, kept open for as long as `listen` runs.
class ChatEvents : public SessionPart {
    Q_OBJECT
public:
    /// A request over the channel.
    struct Message {
        QString type;
        QJsonObject payload;
        QString requestID;
        /// The one device that shall get it.
        std::optional<QString> client;
    };

    explicit ChatEvents(Session session);
    ~ChatEvents() override;

    /// Connects, and connects again, until the task is cancelled or the session has no token any longer.
    Task<> listen();
    /// Tells everybody once more that the channel is open.
    void announce();

    /// The conversations whose events the program wants.
    Task<> watch(QSet<QString> rooms);
    /// Whoever types may leave at once. A lost one does no harm.
    void typing(const QString& room, bool active);

    // For features that ask for more
    /// Throws when the channel is not open.
    Task<> request(Message message);
    Task<> sendEnvelope(QJsonObject envelope);
    /// Goes out as the session ends, before the channel closes.
    void sayLast(const QJsonObject& envelope);
    bool isOpen() const { return isConnected && socket; }
    /// It may be dead without having been found so yet.
    bool isInDoubt() const { return probeTimeout.isRunning() || replyDeadline.isRunning(); }
    /// Names the present connection; another one has another.
    const void* connection() const { return socket.get(); }
    static QString newID();

    OnlinePresence presence;

Q_SIGNALS:
    /// An event for the program, in the order of arrival, with "connected", "disconnected" and
    /// "authenticationFailed" among them. A new kind has to stand among those that `ChatEvents.cpp` hands on,
    /// and loads the list of chats anew, unless `ChatStore::receive` passes it over.
    void received(const ChatEvent& event);
    /// The same, once every feature has heard of it: the chats change by it.
    void settled(const ChatEvent& event);
    /// What the channel's other frames say: answers to requests, and settings that have changed.
    void answered(const QJsonObject& envelope);

private:
    using Socket = std::shared_ptr<WebSocket>;

    Task<> serve(Socket current, QString token);
    Task<> dispatch(Socket current, QJsonObject envelope);
    Task<> confirm(Socket current);
    Task<> keepAlive(Socket current);
    Task<> pause();
    Task<> send(Socket socket, Message message);
    void tell(const ChatEvent& event);

    void awaitReply(Socket current);
    void reconnect();
    void networkChanged(bool available);
    Task<> probe(Socket current);

    Log log{"ChatEvents"};
    Socket socket;
    QSet<QString> selected;
    QSet<QString> subscribed;
    /// Conversations whose members have been told that the user types there.
    QSet<QString> typed;
    Socket syncing;
    bool isConnected = false;
    std::vector<QByteArray> lastWords;
    std::optional<bool> networkAvailable;
    std::chrono::seconds retryDelay{1};
    std::optional<Answer<std::monostate>> backoff;
    /// Ends a connection on which nothing arrives. It is not moved on by further pings, so that they can't
    /// hide a dead socket.
    RunningTask replyDeadline;
    RunningTask probeTimeout;
};
