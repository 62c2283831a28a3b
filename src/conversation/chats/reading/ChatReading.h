#pragma once

#include "ChatReadQueue.h"

class Inbox;

/// Why an open chat counts as seen.
enum class ChatReadReason {
    /// It was opened, with its newest message out of view.
    open,
    openAndRead,
    /// Its newest message came into view later.
    read
};

/// What the user has seen counts as read at once; the service hears of it through the read queue.
class ChatReading : public SessionPart {
    Q_OBJECT
public:
    explicit ChatReading(Session session);

    /// The user sees the chat.
    void acknowledge(const std::shared_ptr<Conversation>& chat, ChatReadReason reason);
    void clearUnread(const Chat& chat);
    Task<> markAllAsRead();
    /// The notification of the message was answered or marked as read.
    void readFromAlert(const QString& message, const Chat& row);
    /// Sends the reports that are still owed for these rows: see `ChatReadQueue::resume`.
    void resume(const QList<Chat>& rows, bool complete, bool filtered);

Q_SIGNALS:
    /// The service knows that the chat was read up to this message.
    void readConfirmed(const QString& room, const QString& message);
    /// All chats are being marked as read.
    void clearing();
    void cleared(bool success);

private:
    /// A chat is read up to a message.
    struct Reading {
        QString chat;
        QString message;
        /// The chat, when the user has it open.
        std::weak_ptr<Conversation> room = {};
        bool opened = false;
        /// By opening it.
        bool opening = false;
        bool fromAlert = false;
        /// The chat's row, for a chat that may not be among the loaded ones.
        std::optional<Chat> snapshot = std::nullopt;
    };
    /// A count of unread messages, and the last message of the row that it belongs to.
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
