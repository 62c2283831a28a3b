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

    explicit VynReplyRetries(Session session);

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
    /// Writes over the chat's first item, unless that is another one by now.
    void update(const Item& item, const QString& room);
    void eraseIf(const QString& room, const std::function<bool(const Item&)>& isOver);

    using Waiting = std::map<QString, std::vector<Item>>;
    /// By chat, the oldest first.
    QProperty<Waiting> pending;
    /// Messages that left a chat while a send of it was under way, by chat.
    std::map<QString, QSet<QString>> removedDuringSend;
};
