#pragma once

#include "Answer.h"
#include "Session.h"

class Conversation;

/// Decides when the chats of an account send what they have queued: one delivery at a time in each chat,
/// again after a connection has come back, and none once the session has ended.
class ChatDeliveryQueue : public SessionPart {
public:
    using SessionPart::SessionPart;
    void end() override;

    /// Sends what stands in the chat's composer.
    void submit(const std::shared_ptr<Conversation>& chat);
    /// The user wants a failed send to be tried again, or gone.
    void retrySend(const std::shared_ptr<Conversation>& chat, const QString& send);
    void discardSend(const std::shared_ptr<Conversation>& chat, const QString& send);

    /// Makes sure that the chat sends. A chat whose next send failed waits for `resume`.
    void deliver(std::shared_ptr<Conversation> chat, std::optional<QString> interrupted = std::nullopt);
    /// The connection is back.
    void resume();
    /// What an earlier run has left goes, unless the chat's history shows that it has arrived.
    void sendLeftovers(const std::shared_ptr<Conversation>& chat);
    /// Loads the chat's newest page; true when its outbox has been compared with it.
    Task<bool> check(std::shared_ptr<Conversation> chat);
    /// The user wants a failed send to go again. One that may have arrived is looked for first.
    Task<> retryAfterCheckingDelivery(std::shared_ptr<Conversation> chat, QString send);

    /// The chat, if the queue still works on it.
    std::shared_ptr<Conversation> room(const QString& id) const;
    /// Waits until the chat's present delivery has ended.
    Task<> finishDelivery(QString id) const;
    void cancel(const QString& id);

private:
    struct Parked {
        std::shared_ptr<Conversation> chat;
        /// The send whose outcome is unknown.
        std::optional<QString> send;
        /// Tells when the history shows sends that were queued.
        QMetaObject::Connection arrival;
    };
    struct Running {
        std::shared_ptr<Conversation> chat;
        RunningTask task;
        Answer<std::monostate> ended;
    };

    Task<> run(std::shared_ptr<Conversation> chat, std::optional<QString> interrupted);
    bool maySend(const Conversation& chat) const;
    void sendAgain(const std::shared_ptr<Conversation>& chat, const QSet<QString>& sends);
    void park(const std::shared_ptr<Conversation>& chat, const std::optional<QString>& interrupted);
    Task<> tryAgainLater();

    std::map<QString, std::shared_ptr<Conversation>> checking;
    std::map<QString, Parked> interrupted;
    std::map<QString, Running> outgoing;
    /// Counts the times that the connection came back.
    int connection = 0;
    RunningTask retry;
};
