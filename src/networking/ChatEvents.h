#pragma once

#include "ChatEvent.h"
#include "Log.h"
#include "OnlinePresence.h"
#include "Session.h"
#include "SharedPromise.h"

class WebSocket;

/// The realtime channel of a signed-in session: a WebSocket that stays open as long as `listen` runs.
class ChatEvents : public SessionPart {
    Q_OBJECT
public:
    /// A request over the channel.
    struct Message {
        QString type;
        QJsonObject payload;
        QString requestID;
        /// If set, only this device receives the message.
        std::optional<QString> client;
    };

    explicit ChatEvents(Session session);
    ~ChatEvents() override;

    /// Connects, and reconnects after failures, until the task is cancelled or the session has no token any
    /// more.
    Task<> listen();
    /// Emits `connected` again, so that everything reloads.
    void announce();

    /// Subscribes to the events of these conversations, and to no others.
    Task<> watch(QSet<QString> conversations);
    /// Sends a typing notification without waiting for it, and ignores errors.
    void typing(const QString& conversation, bool active);

    // For features that send requests of their own
    /// Throws if the channel isn't open.
    Task<> request(Message message);
    Task<> sendEnvelope(QJsonObject envelope);
    /// Queues a message that is sent when the session ends, just before the channel closes.
    void sendBeforeClosing(const QJsonObject& envelope);
    bool isOpen() const { return isConnected && socket; }
    /// Whether the service still has to answer a ping: the connection may be dead.
    bool isProbing() const { return probeTimeout.isRunning() || replyDeadline.isRunning(); }
    /// Identifies the current connection. Compare it later to find out whether there has been a new one.
    const void* connection() const { return socket.get(); }
    static QString newID();

    OnlinePresence presence;

Q_SIGNALS:
    /// Emitted for each event in order of arrival, and for `connected`, `disconnected` and
    /// `authenticationFailed`. To receive a new type of event, add it to `forwarded` in ChatEvents.cpp. The
    /// inbox is reloaded after each event that `ChatStore::receive` doesn't handle.
    void received(const ChatEvent& event);
    /// Emitted after all receivers of `received` have handled the event. The chats are updated by this
    /// signal.
    void handled(const ChatEvent& event);
    /// Emitted for all other frames: responses to requests, and changed settings.
    void answered(const QJsonObject& envelope);

private:
    using Socket = std::shared_ptr<WebSocket>;

    Task<> serve(Socket current, QString token);
    Task<> dispatch(Socket current, QJsonObject envelope);
    Task<> confirm(Socket current);
    Task<> keepAlive(Socket current);
    Task<> pause();
    Task<> send(Socket socket, Message message);
    void emitEvent(const ChatEvent& event);

    void awaitReply(Socket current);
    void reconnect();
    void networkChanged(bool available);
    Task<> probe(Socket current);

    Log log{"ChatEvents"};
    Socket socket;
    QSet<QString> selected;
    QSet<QString> subscribed;
    /// Conversations that have been sent `typing.started` but not yet `typing.stopped`.
    QSet<QString> typed;
    Socket syncing;
    bool isConnected = false;
    std::vector<QByteArray> closingMessages;
    std::optional<bool> networkAvailable;
    std::chrono::seconds retryDelay{1};
    std::optional<SharedPromise<std::monostate>> backoff;
    /// Closes a connection that has been silent for too long. Further pings don't extend the timeout, because
    /// they would keep a dead socket open.
    RunningTask replyDeadline;
    RunningTask probeTimeout;
};
