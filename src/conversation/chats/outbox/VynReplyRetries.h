#pragma once

#include "APIRequest.h"
#include "Conversation.h"
#include "HistoryPage.h"

#include <QSet>

struct Outgoing;

/// Messages that the service has stored but couldn't pass on to the agent. The user can retry or dismiss
/// them. They are only kept in memory.
class VynReplyRetries : public SessionPart {
    Q_OBJECT
public:
    struct Item {
        /// The request id of the send.
        QString id;
        /// The id of the stored message.
        QString message;
        /// The text as a single line.
        QString preview;
        /// The original request. The service recognizes it by its request id, and doesn't store a second
        /// message.
        APIRequest request;
        /// The user can try again.
        bool available = false;
        /// Another attempt is running.
        bool working = false;
        /// The status text for the user.
        QString status;
    };

    /// Starts an agent that isn't running.
    using Start = std::function<Task<>()>;

    explicit VynReplyRetries(Session session);

    /// Returns how to start the agent of a direct chat; empty if it doesn't run on this computer. Set by the
    /// feature that manages agents on this computer.
    std::function<Task<Start>(QString conversation)> agentHere;

    /// Sends a message to an agent. Also succeeds if the message was stored but not passed on.
    Task<> send(APIRequest request, Outgoing row, std::shared_ptr<Conversation> conversation);

    /// The oldest pending message of the chat. Bindings are updated.
    std::optional<Item> first(const QString& conversation) const;
    /// Tries to pass on the chat's first pending message, if it has this id. Never throws: see
    /// `Item::status`.
    Task<> retry(QString id, std::shared_ptr<Conversation> conversation);
    /// Like `retry`, but without waiting, for views that may close in the meantime.
    void beginRetry(const QString& id, std::shared_ptr<Conversation> conversation) {
        scope.start(retry(id, std::move(conversation)));
    }
    void dismiss(const QString& id, const QString& conversation);

private:
    /// Removes the pending messages that an agent has answered or that are gone.
    void reconcile(const QString& conversation, const std::vector<SharedMessage>& messages);
    void removeMessage(const QString& id, const QString& conversation);
    void clear(const QString& conversation);
    /// Updates the status text with what the user can do.
    Task<> explain(QString id, QString conversation);
    /// Empty if the agent runs on another computer, or if that is unknown.
    Task<Start> startOf(QString conversation);
    /// Starts the agent if it is off and runs on this computer. Returns false on failure.
    Task<bool> wake(QString conversation);
    void update(const QString& id, const QString& conversation, const std::function<void(Item&)>& change);
    void eraseIf(const QString& conversation, const std::function<bool(const Item&)>& isOver);

    using Waiting = std::map<QString, std::vector<Item>>;
    /// By chat, the oldest first.
    QProperty<Waiting> pending;
    /// Messages that were removed from a chat while one was being sent there, by chat.
    std::map<QString, QSet<QString>> removedDuringSend;
};
