#pragma once

#include "HiddenChats.h"
#include "NewsRead.h"
#include "TicklePreviews.h"
#include "UnreadMarks.h"

class ChatReadQueue;

/// The rows of the inbox: all chats of the account, as far as they have been loaded.
class Inbox : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
    DERIVED(bool, loading)
    /// The service has sent the inbox once.
    DERIVED(bool, loaded)
    /// It has more rows than are loaded.
    DERIVED(bool, more)
    /// The last load did not reach the service.
    DERIVED(bool, offline)
    /// Why the inbox could not be loaded or changed; empty for none.
    OBSERVED(QString, error)
    /// Unread messages in all chats, as the service counts them.
    DERIVED(int, unreadCount)

public:
    explicit Inbox(Session session);

    /// In their order, hidden chats among them.
    QProperty<QList<Chat>> chats;
    HiddenChats hidden;
    UnreadMarks marks;
    TicklePreviews tickles;

    /// None when the inbox has not loaded it.
    std::optional<Chat> row(const QString& id) const;
    void set(const QList<Chat>& rows);
    using Change = std::function<void(Chat&)>;
    /// The row, and every copy of it.
    void change(const QString& id, const Change& change);
    /// A chat that was begun here: at the top, unless the inbox has it, and new until it has a message.
    void insert(const Chat& row);
    void remove(const QString& id);
    /// The rows, after events that tell of changes.
    NewsRead news;
    /// A load that is under way brings old rows.
    void overtake() { ++changes; }
    /// Another value tells that rows have changed here.
    int revision() const { return changes; }

    /// What the disk holds is shown.
    Answer<std::monostate> restored;
    struct Load {
        /// One page more than is shown.
        bool older = false;
    };
    /// All pages that are shown. It never fails: see `offline` and `error`.
    Task<> load(Load options);
    Task<> updateBadge() { return badge.now(); }
    void clearBadge();
    /// An outage has cut something off.
    bool needsRows() const { return owesRows; }
    bool needsRecovery() const { return owesRows || owesBadge; }
    Task<> recover();

    Task<> mute(Chat chat);
    /// `error` tells why it has not worked.
    Task<> pin(Chat chat);
    /// Throws it instead, for where the list isn't seen.
    Task<> changePin(Chat chat);
    void confirmMute(bool muted, const QString& id);

    /// What a load has changed.
    struct Loaded {
        QList<Chat> previous;
        /// It was the first load.
        bool initial;
        /// There are more pages than before.
        bool paging;
        /// The service has no other rows.
        bool complete;
    };

Q_SIGNALS:
    void rowsLoaded(const Inbox::Loaded& change);
    void rowChanged(const QString& id, const Inbox::Change& change);
    /// Something has to be tried again later.
    void interrupted();
    /// Nothing in the chat waits to be read any longer: its notifications go.
    void settled(const QString& room);

private:
    struct Rows {
        QList<Chat> rows;
        bool more = false;
    };

    Task<> restore();
    Task<> own(Task<> work);
    Task<> loadRows(int wanted, bool refreshing);
    Task<Rows> fetch(int wanted) const;
    void keepBeginning(Chat& fetched) const;
    void accept(Rows fetched, int wanted);
    void fail(const std::exception& failure, bool refreshing);
    Task<> readBadge();
    Task<> changeMute(Chat chat);
    Task<> sendPin(Chat chat);
    Task<> tellFailure(Task<> change);

    ChatReadQueue& reads;
    /// How many pages are shown.
    int pages = 1;
    /// It was asked for again while it was loading.
    bool again = false;
    /// Of rows, on this computer.
    int changes = 0;
    int badgeRevision = 0;
    bool owesRows = false;
    bool owesBadge = false;
    NewsRead badge{[this] { return readBadge(); }};
};
