#pragma once

#include "InterruptedReads.h"
#include "Log.h"
#include "Session.h"

class Conversation;

/// Tells the service how far chats have been read, and keeps at it until it knows: through outages, and
/// through the end of the program.
class ChatReadQueue : public SessionPart {
public:
    struct Outcome {
        /// Otherwise the service has refused it for good.
        bool confirmed;
        /// How many unread messages the service has counted meanwhile.
        std::optional<qint64> latestCount;
    };
    struct Report {
        QString chat;
        /// The chat was read up to this one.
        QString message;
        /// Where it was read, when the chat is open.
        std::weak_ptr<Conversation> room;
        /// It was read by opening the chat.
        bool opening = false;
        std::optional<Chat> row;
        /// Not called when the report has lost its meaning.
        std::function<Task<>(Outcome)> finish;
    };

    explicit ChatReadQueue(Session session);

    /// False when the same report is under way already, or the session has ended.
    bool submit(Report report);
    bool contains(const QString& chat, const QString& message) const {
        return pending.contains({chat, message});
    }
    void cancel(const QString& chat);
    /// What is owed stays remembered for the next start.
    void end() override;

    /// Rows are asked for now: they know of what is confirmed so far.
    void beginRows() { confirmed.clear(); }
    /// Such a row, as it will be once the service has taken the reports.
    Chat applyingReads(Chat row);
    /// The service is reached again, and has sent these rows. `complete`: there are no others. `filtered`:
    /// they are a choice, and tell nothing about other chats. `restore` submits a report of an earlier run.
    void resume(const QList<Chat>& rows, bool complete, bool filtered,
                const std::function<void(const Chat& row, const QString& message)>& restore);
    /// The service has counted everything as read.
    void didClearAllCounts();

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
        /// For the next load of the inbox.
        bool waiting = false;
    };
    struct Problem {
        int code;
        bool isRetryable;
        bool isUnconnected;
    };

    Task<> send(Target target, std::shared_ptr<Read> read, bool opening);
    Task<std::optional<Problem>> attempt(Target target, bool opening) const;
    bool isWanted(const Target& target, const std::shared_ptr<Read>& read) const;
    void drop(const Target& target);
    void resumeInterrupted(const QList<Chat>& rows, bool complete,
                           const std::function<void(const Chat& row, const QString& message)>& restore);

    std::map<Target, std::shared_ptr<Read>> pending;
    /// What the rows that are on their way may not know of.
    std::set<Target> confirmed;
    InterruptedReads recovery;
    /// Counts the loads of the inbox.
    int connection = 0;
    bool stopped = false;
    Log log{"ReadReceipt"};
};
