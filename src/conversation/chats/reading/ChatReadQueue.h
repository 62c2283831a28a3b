#pragma once

#include "InterruptedReads.h"
#include "Log.h"
#include "Session.h"

class Conversation;

/// Reports to the service up to which message a chat has been read. Repeats this until it succeeds, even
/// after an outage or a restart.
class ChatReadQueue : public SessionPart {
    Q_OBJECT
public:
    struct Outcome {
        /// If false, the service has refused the report permanently.
        bool confirmed;
        /// The number of unread messages that the service has counted in the meantime.
        std::optional<qint64> latestCount;
    };
    struct Report {
        QString chat;
        /// The last message that was read.
        QString message;
        /// The conversation, if the chat is open.
        std::weak_ptr<Conversation> conversation;
        /// The chat was read by opening it.
        bool opening = false;
        std::optional<Chat> row;
        /// Not called if the report has become obsolete.
        std::function<Task<>(Outcome)> finish;
    };

    explicit ChatReadQueue(Session session);

    /// Returns false if the same report is already pending, or if the session has ended.
    bool submit(Report report);
    bool contains(const QString& chat, const QString& message) const {
        return pending.contains({chat, message});
    }
    void cancel(const QString& chat);
    /// Unconfirmed reports are kept for the next start.
    void end() override;

    /// Called when the inbox is requested. The response will contain everything that has been confirmed so
    /// far.
    void beginRows() { confirmed.clear(); }
    /// Returns the row with the pending reports applied.
    Chat applyingReads(Chat row);
    /// Returns whether the row may count messages as unread that were reported while it was being loaded.
    /// This can't be corrected if it has a newer message.
    bool mayCountReadMessages(const Chat& row) const;
    /// Called when rows have been loaded: repeats the reports that have failed. `complete` is true if the
    /// account has no other rows, and `filtered` if the rows are only those that match a filter. `restore`
    /// submits a report of an earlier run.
    void resume(const QList<Chat>& rows, bool complete, bool filtered,
                const std::function<void(const Chat& row, const QString& message)>& restore);
    /// Called after all chats have been marked as read.
    void didClearAllCounts();
    /// Repeats the reports that have failed, until one of them fails again.
    Task<> retry();
    bool needsRecovery() const;

Q_SIGNALS:
    /// A report has failed because of an outage, and has to be repeated later.
    void interrupted();

private:
    struct Target {
        QString chat;
        QString message;
        bool operator<(const Target& other) const {
            return std::tie(chat, message) < std::tie(other.chat, other.message);
        }
    };
    struct Read {
        Report report;
        InterruptedReads::Marker marker;
        QString id;
        std::optional<qint64> latestCount;
        int attempts = 0;
        /// The report has failed, and waits for the end of the outage.
        bool waiting = false;
    };
    struct Problem {
        int code;
        bool isRetryable;
        bool isUnconnected;
    };

    Task<> send(Target target, std::shared_ptr<Read> read, bool opening);
    Task<std::optional<Problem>> trySend(Target target, bool opening) const;
    bool isWanted(const Target& target, const std::shared_ptr<Read>& read) const;
    void drop(const Target& target);
    void resumeInterrupted(const QList<Chat>& rows, bool complete,
                           const std::function<void(const Chat& row, const QString& message)>& restore);

    std::map<Target, std::shared_ptr<Read>> pending;
    /// Confirmed reports that a pending response with rows may not include yet.
    std::set<Target> confirmed;
    InterruptedReads recovery;
    /// Incremented with each load of the inbox, and with each retry.
    int connection = 0;
    bool stopped = false;
    Log log{"ReadReceipt"};
};
