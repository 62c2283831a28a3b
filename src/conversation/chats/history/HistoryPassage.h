#pragma once

#include "ChatHistory.h"

/// A part of a chat's older history that is shown separately from the newest messages, for example after a
/// jump to an old message. It grows in both directions, and is merged with the newest messages when it
/// reaches them. The view owns it; the chat only keeps it up to date.
class HistoryPassage : public QObject, public std::enable_shared_from_this<HistoryPassage> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The transcript opens it.")
    DERIVED(bool, loading)
    /// The error message of the last extension, or empty.
    DERIVED(QString, error)

public:
    enum class Direction { older, newer };
    Q_ENUM(Direction)
    using Opening = Task<std::shared_ptr<HistoryPassage>>;

    /// Opens the history around a message. Throws if the message can't be shown.
    static Opening open(Conversation* conversation, QString message);
    /// Opens the history at the first unread message. Returns null if that one is among the newest messages,
    /// or if there is none.
    static Opening firstUnread(Conversation* conversation, qint64 lastRead);
    /// Opens the page before a cursor.
    static Opening older(Conversation* conversation, QString cursor);

    explicit HistoryPassage(Conversation* conversation);

    const History& history() const { return slice.value(); }
    void setHistory(History history);
    /// The messages that the transcript shows.
    const std::vector<SharedMessage>& rows() const { return shown.value(); }
    Direction failedDirection() const { return failed; }

    /// Loads one more page, and returns whether the passage has reached the newest messages. Never throws:
    /// see `error`.
    Task<bool> extend(Direction direction);
    bool reachesLiveHistory() const;
    /// Merges the messages into the chat's history if they reach it.
    void join() const;

    /// A page that is being loaded may contain an outdated version of this message.
    void noteChange(const QString& id);
    void remove(const QString& id);
    void replace(const ChatMessage& message);

private:
    using Fetch = std::function<Task<HistoryPage>()>;

    void check() const;
    Task<> loadRange(qint64 oldest, qint64 newest);
    Task<HistoryPage> pageBefore(QString cursor) const;
    Task<std::vector<SharedMessage>> messagesSince(qint64 sequence) const;
    /// Loads the page again if one of its messages has changed in the meantime.
    Task<> fetch(Fetch page);
    void apply(const HistoryPage& page);
    Task<> extendOlder();
    Task<> extendNewer();
    Task<bool> findUnread(qint64 after);

    Conversation* const conversation;
    const std::shared_ptr<Conversation> heldConversation;
    /// The value of the chat's `revision` when the passage was opened, to detect a reset of the history.
    const int revision;
    QProperty<History> slice;
    QProperty<std::vector<SharedMessage>> shown;
    Direction failed = Direction::older;
    /// The ids of messages that have changed while a page is being loaded; absent at other times.
    std::optional<QSet<QString>> changed;
};
