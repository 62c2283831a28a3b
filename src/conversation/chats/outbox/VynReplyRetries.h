#pragma once

#include "APIRequest.h"
#include "Conversation.h"
#include "HistoryPage.h"

#include <QSet>

struct Outgoing;

/// Messages to an account's agents that the service has stored but could not hand over: the user decides
/// whether to try again. They are kept only while the account's session lasts.
class VynReplyRetries : public SessionPart {
    Q_OBJECT
public:
    struct Item {
        /// The request id of the send.
        QString id;
        /// The stored message.
        QString message;
        /// One line that names it.
        QString preview;
        /// As it was sent: the service knows it again by its request id.
        APIRequest request;
        /// Another try may be offered.
        bool available = false;
        /// One is under way.
        bool working = false;
        /// What to tell the user.
        QString status;
    };

    /// Starts an agent that is off.
    using Start = std::function<Task<>()>;

    explicit VynReplyRetries(Session session);

    /// Finds how to start the agent of that direct chat; empty when it doesn't run on this computer. Whoever
    /// knows the agents' computers sets it.
    std::function<Task<Start>(QString room)> agentHere;

    /// Sends to an agent's direct chat. A message that was only stored counts as sent.
    Task<> send(APIRequest request, Outgoing row, std::shared_ptr<Conversation> room);

    /// The oldest message of the chat that waits; bindings follow it.
    std::optional<Item> first(const QString& room) const;
    /// Hands the chat's first message over again, if it has this id. It never fails: see `Item::status`.
    Task<> retry(QString id, std::shared_ptr<Conversation> room);
    /// The same for a view, which may go before it has ended.
    void beginRetry(const QString& id, std::shared_ptr<Conversation> room) {
        scope.start(retry(id, std::move(room)));
    }
    void dismiss(const QString& id, const QString& room);

private:
    /// Forgets what the messages show as taken up by an agent, or as gone.
    void reconcile(const QString& room, const std::vector<SharedMessage>& messages);
    void removeMessage(const QString& id, const QString& room);
    void clear(const QString& room);
    /// Tells what the user can do about it.
    Task<> explain(QString id, QString room);
    /// None when the agent runs elsewhere, or nobody knows.
    Task<Start> startOf(QString room);
    /// Brings the agent back if it is off on this computer. False when that has not worked.
    Task<bool> wake(QString room);
    void update(const QString& id, const QString& room, const std::function<void(Item&)>& change);
    void eraseIf(const QString& room, const std::function<bool(const Item&)>& isOver);

    using Waiting = std::map<QString, std::vector<Item>>;
    /// By chat, the oldest first.
    QProperty<Waiting> pending;
    /// Messages that left a chat while a send of it was under way, by chat.
    std::map<QString, QSet<QString>> removedDuringSend;
};
