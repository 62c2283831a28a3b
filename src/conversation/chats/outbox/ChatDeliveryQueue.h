#pragma once

#include "Session.h"
#include "SharedPromise.h"

class Conversation;

/// Decides when the queued messages of an account are sent: one chat's messages in order, different chats
/// independently. Retries after an outage, and stops when the session ends.
class ChatDeliveryQueue : public SessionPart {
public:
    using SessionPart::SessionPart;
    void end() override;

    /// Sends the content of the chat's composer.
    void submit(const std::shared_ptr<Conversation>& chat);
    /// Called when the user retries or discards a failed message.
    void retrySend(const std::shared_ptr<Conversation>& chat, const QString& send);
    void discardSend(const std::shared_ptr<Conversation>& chat, const QString& send);

    /// Starts sending the chat's queued messages. If the next one has failed because of an outage, does
    /// nothing until `resume`.
    void deliver(std::shared_ptr<Conversation> chat, std::optional<QString> interrupted = std::nullopt);
    /// Called when the connection is back.
    void resume();
    /// Sends the messages that an earlier run has left in the queue. Call it after they have been compared
    /// with the history.
    void sendLeftovers(const std::shared_ptr<Conversation>& chat);
    /// Loads the chat's newest page. Returns whether the outbox has been compared with it.
    Task<bool> check(std::shared_ptr<Conversation> chat);
    /// Retries a failed message, after checking whether the service has received it.
    Task<> retryAfterCheckingDelivery(std::shared_ptr<Conversation> chat, QString send);

    /// The chat, if the queue is still working on it.
    std::shared_ptr<Conversation> conversation(const QString& id) const;
    /// Waits until the chat's running delivery has finished.
    Task<> finishDelivery(QString id) const;
    void cancel(const QString& id);

private:
    struct Parked {
        std::shared_ptr<Conversation> chat;
        /// The message that may or may not have been received.
        std::optional<QString> send;
        /// Notifies when queued messages appear in the history.
        QMetaObject::Connection arrival;
    };
    struct Running {
        std::shared_ptr<Conversation> chat;
        RunningTask task;
        SharedPromise<std::monostate> ended;
    };

    Task<> run(std::shared_ptr<Conversation> chat, std::optional<QString> interrupted);
    bool maySend(const Conversation& chat) const;
    void sendAgain(const std::shared_ptr<Conversation>& chat, const QSet<QString>& sends);
    void waitForRetry(const std::shared_ptr<Conversation>& chat, const std::optional<QString>& interrupted);
    Task<> tryAgainLater();

    std::map<QString, std::shared_ptr<Conversation>> checking;
    std::map<QString, Parked> interrupted;
    std::map<QString, Running> outgoing;
    /// Incremented when the connection is back.
    int connection = 0;
    RunningTask retry;
};
