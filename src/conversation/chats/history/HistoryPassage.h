#pragma once

#include "ChatHistory.h"

/// A slice of a chat's older history that is shown apart from the newest messages: it was opened somewhere in
/// the past, grows in both directions, and is joined with the newest messages once it reaches them. Whoever
/// shows it holds it; the chat only keeps it up to date.
class HistoryPassage : public QObject, public std::enable_shared_from_this<HistoryPassage> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The transcript opens it.")
    /// It is being extended.
    DERIVED(bool, loading)
    /// Why the last extension failed; empty for no reason.
    DERIVED(QString, error)

public:
    enum class Direction { older, newer };
    Q_ENUM(Direction)
    using Opening = Task<std::shared_ptr<HistoryPassage>>;

    /// Around a message. Throws when it can't be shown.
    static Opening open(Conversation* room, QString message);
    /// From the first unread message on; none when it lies among the newest messages, or nowhere.
    static Opening firstUnread(Conversation* room, qint64 lastRead);
    /// The page before a cursor.
    static Opening older(Conversation* room, QString cursor);

    explicit HistoryPassage(Conversation* room);

    const History& history() const { return slice.value(); }
    void setHistory(History history);
    /// The rows that the transcript shows.
    const std::vector<SharedMessage>& rows() const { return shown.value(); }
    Direction failedDirection() const { return failed; }

    /// Loads one more page. True when the passage now reaches the newest messages. It never fails: see
    /// `error`.
    Task<bool> extend(Direction direction);
    bool reachesLiveHistory() const;
    /// Gives the chat its messages, if they reach those that it holds.
    void join() const;

    /// The message may be another one than in a page that is on its way.
    void noteChange(const QString& id);
    void remove(const QString& id);
    void replace(const ChatMessage& message);

private:
    using Fetch = std::function<Task<HistoryPage>()>;

    void check() const;
    Task<HistoryPage> pageBefore(QString cursor) const;
    Task<std::vector<SharedMessage>> messagesSince(qint64 sequence) const;
    /// Asks once more when one of the page's messages changes meanwhile.
    Task<> fetch(Fetch page);
    void apply(const HistoryPage& page);
    Task<> extendOlder();
    Task<> extendNewer();
    Task<bool> findUnread(qint64 after);

    Conversation* const room;
    const std::shared_ptr<Conversation> heldRoom;
    /// The chat's history was not reset since the passage was opened.
    const int revision;
    QProperty<History> slice;
    QProperty<std::vector<SharedMessage>> shown;
    Direction failed = Direction::older;
    /// Ids that changed while a page is on its way; none at other times.
    std::optional<QSet<QString>> changed;
};
