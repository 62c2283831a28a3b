#pragma once

#include "ChatReadQueue.h"

class Inbox;

/// How the user has seen an open chat.
enum class ChatReadReason {
    /// The chat was opened, but its newest message isn't visible.
    open,
    openAndRead,
    /// The newest message became visible later.
    read
};

/// Marks what the user has seen as read, first in the inbox, then on the service through the `ChatReadQueue`.
class ChatReadState : public SessionPart {
    Q_OBJECT
public:
    explicit ChatReadState(Session session);

    /// Called when the user sees the chat.
    void acknowledge(const std::shared_ptr<Conversation>& chat, ChatReadReason reason);
    void clearUnread(const Chat& chat);
    Task<> markAllAsRead();
    /// Called when the user has replied to a notification, or marked it as read.
    void readFromAlert(const QString& message, const Chat& row);
    /// Repeats failed reports for these rows: see `ChatReadQueue::resume`.
    void resume(const QList<Chat>& rows, bool complete, bool filtered);

Q_SIGNALS:
    /// The service has confirmed that the chat was read up to this message.
    void readConfirmed(const QString& conversation, const QString& message);
    /// All chats are being marked as read.
    void clearing();
    void cleared(bool success);

private:
    /// A chat was read up to a message.
    struct Reading {
        QString chat;
        QString message;
        /// The conversation, if the chat is open.
        std::weak_ptr<Conversation> conversation = {};
        bool opened = false;
        /// The chat was read by opening it.
        bool opening = false;
        bool fromAlert = false;
        /// The row of the chat, which may not be part of the loaded inbox.
        std::optional<Chat> snapshot = std::nullopt;
    };
    /// The number of unread messages, and the last message of the row when it was counted.
    struct Unread {
        qint64 count;
        std::optional<QString> last;
    };

    void markRead(const Reading& reading);
    Task<> readEnded(Reading reading, std::optional<Unread> before, ChatReadQueue::Outcome outcome);
    void setUnread(const QString& id, const Unread& unread);
    Task<> openReceipt(QString chat) const;
    Task<> readAll();

    Inbox& inbox;
    ChatReadQueue& reads;
};
