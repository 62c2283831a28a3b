#pragma once

#include "CoalescedReload.h"
#include "HiddenChats.h"
#include "TicklePreviews.h"
#include "UnreadMarks.h"

class ChatReadQueue;

/// The loaded rows of the account's list of chats.
class Inbox : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
    DERIVED(bool, loading)
    /// An older page was requested and hasn't arrived yet.
    DERIVED(bool, loadingOlder)
    /// The inbox has been loaded from the service at least once.
    DERIVED(bool, loaded)
    /// There are more rows to load.
    DERIVED(bool, more)
    /// The last load couldn't reach the service.
    DERIVED(bool, offline)
    /// The error message of the last load or change, or empty.
    OBSERVED(QString, error)
    /// The number of unread messages in all chats, as counted by the service.
    DERIVED(int, unreadCount)

public:
    explicit Inbox(Session session);

    /// In the order of the list, including hidden chats.
    QProperty<QList<Chat>> chats;
    HiddenChats hidden;
    UnreadMarks marks;
    TicklePreviews tickles;

    /// Returns nothing if the chat isn't loaded.
    std::optional<Chat> row(const QString& id) const;
    void set(const QList<Chat>& rows);
    using Change = std::function<void(Chat&)>;
    /// Changes the row and every copy of it.
    void change(const QString& id, const Change& change);
    /// Adds a chat that was just created at the top, unless it is already in the list and has messages.
    void insert(const Chat& row);
    void remove(const QString& id);
    /// Reloads the rows after events.
    CoalescedReload reloads;
    /// Called after a local change. A load that is already running is repeated, because its result may be
    /// outdated.
    void noteLocalChange() { ++changes; }
    /// Incremented with each local change of the rows.
    int revision() const { return changes; }

    /// Resolved when the stored rows have been loaded.
    SharedPromise<std::monostate> restored;
    struct Load {
        /// Load one more page than before.
        bool older = false;
    };
    /// Reloads all pages that are shown. Never throws: see `offline` and `error`.
    Task<> load(Load options);
    Task<> updateBadge() { return badge.now(); }
    void clearBadge();
    /// Whether a load has failed because of an outage, and has to be repeated.
    bool needsRows() const { return owesRows; }
    bool needsRecovery() const { return owesRows || owesBadge; }
    Task<> recover();

    Task<> mute(Chat chat);
    /// Sets `error` on failure.
    Task<> pin(Chat chat);
    /// Throws on failure, for callers outside of the list.
    Task<> changePin(Chat chat);
    void confirmMute(bool muted, const QString& id);

    /// The result of a load.
    struct Loaded {
        QList<Chat> previous;
        bool initial;
        /// More pages have been loaded than before.
        bool paging;
        /// The service has no further rows.
        bool complete;
    };

Q_SIGNALS:
    void rowsLoaded(const Inbox::Loaded& change);
    void rowChanged(const QString& id, const Inbox::Change& change);
    /// Something has failed because of an outage, and has to be repeated later.
    void interrupted();
    /// The notifications of the chat are no longer needed.
    void notificationsObsolete(const QString& conversation);

private:
    struct Rows {
        QList<Chat> rows;
        bool more = false;
    };

    Task<> restore();
    Task<> own(Task<> work);
    Task<> loadRows(bool refreshing);
    Task<Rows> fetch(int wanted) const;
    void keepBeginning(Chat& fetched) const;
    void accept(Rows fetched, int wanted);
    void fail(const std::exception& failure, bool refreshing);
    Task<> readBadge();
    Task<> changeMute(Chat chat);
    Task<> sendPin(Chat chat);
    Task<> reportFailure(Task<> change);

    ChatReadQueue& reads;
    int pages = 1;
    /// Another load was requested while one was running.
    bool reloadRequested = false;
    /// The number of local changes of rows.
    int changes = 0;
    int badgeRevision = 0;
    bool owesRows = false;
    bool owesBadge = false;
    CoalescedReload badge{[this] { return readBadge(); }};
};
