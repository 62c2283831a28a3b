#pragma once

#include "ChatDeliveryQueue.h"
#include "ChatEvents.h"
#include "ChatMediaItem.h"
#include "ChatReadQueue.h"
#include "ChatRefreshRetry.h"
#include "ChatVisits.h"
#include "Conversation.h"
#include "GroupExit.h"
#include "HiddenChats.h"
#include "InboxFocus.h"
#include "ReadingPositions.h"
#include "TicklePreviews.h"
#include "UnreadMarks.h"

struct ChatAlertAction;

/// Why an open chat counts as seen.
enum class ChatReadReason {
    /// It was opened, with its newest message out of view.
    open,
    openAndRead,
    /// Its newest message came into view later.
    read
};

/// The chats of one signed-in session: the rows of the inbox, the chats that are open, and the realtime
/// channel that keeps them fresh. What it does has files of its own, by subject; those of the inbox lie in
/// their folder.
class ChatStore : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The program's state makes it.")

    Q_PROPERTY(InboxFocus* focus READ read_focus CONSTANT)
    Q_PROPERTY(OnlinePresence* presence READ read_presence CONSTANT)
    Q_PROPERTY(ChatVisits* visits READ read_visits CONSTANT)
    /// The chat that the main window has selected; null for none.
    DERIVED(Conversation*, active)
    /// The main window shows the contacts in place of the chat.
    OBSERVED(bool, showingContacts)
    /// The main window has the focus.
    OBSERVED(bool, windowActive)
    /// The chat of the chat window that is in front; empty for none.
    OBSERVED(QString, frontRoom)
    /// A chat that the main window is asked to show; empty for none.
    OBSERVED(QString, askedChat)

    /// The inbox is being loaded.
    DERIVED(bool, loading)
    /// The service has sent the inbox once.
    DERIVED(bool, hasInbox)
    /// It has more rows than are loaded.
    DERIVED(bool, more)
    /// The last load did not reach the service.
    DERIVED(bool, offline)
    /// Why the inbox could not be loaded or changed; empty for none.
    OBSERVED(QString, error)
    /// Unread messages in all chats, as the service counts them.
    DERIVED(int, unreadCount)

    // They count changes that views load something for.
    DERIVED(int, approvalRevision)
    DERIVED(int, noticeRevision)
    DERIVED(int, invitationRevision)
    DERIVED(int, searchRevision)

public:
    explicit ChatStore(MacSession session);
    ~ChatStore() override;

    const MacSession session;
    ChatEvents events;
    /// The rows of the inbox in their order, hidden chats among them.
    QProperty<std::vector<Chat>> chats;
    /// The chats that have windows of their own, by id.
    QProperty<std::map<QString, std::shared_ptr<Conversation>>> windows;
    /// Photos that were sent together lie in a fan; these ones the user has unfolded. Each group goes by its
    /// first photo.
    QProperty<QSet<ChatMediaItem::ID>> expandedPhotos;
    HiddenChats hidden;
    UnreadMarks marks;
    ReadingPositions readingPositions;
    InboxFocus focus{*this};
    ChatVisits visits{*this};
    ChatDeliveryQueue deliveryQueue;

    InboxFocus* read_focus() { return &focus; }
    OnlinePresence* read_presence() { return &events.presence; }
    ChatVisits* read_visits() { return &visits; }

    // The main window, and the channel
    /// Opens the channel, or announces an open one again. From now on the window reloads the inbox and its
    /// chat when `received` tells that the channel is connected.
    void attachWindow();
    /// The channel stays open, for chat windows and notifications.
    void detachWindow();
    /// Ends the store's work for its session, for good.
    void stopListening();

    /// None when the inbox has not loaded it.
    std::optional<Chat> row(const QString& id) const;

    // Chats on the screen
    std::shared_ptr<Conversation> retainedRoom(const QString& id) const;
    /// The one conversation of a room, up to date with the row.
    std::shared_ptr<Conversation> conversation(const Chat& row);
    std::map<QString, std::shared_ptr<Conversation>> openRooms() const;
    struct Selection {
        /// The user can go back to where they are now.
        bool remembering = true;
    };
    void select(std::optional<Chat> chat, Selection options);
    void select(std::optional<Chat> chat) { select(std::move(chat), {}); }
    void prepareWindow(const Chat& chat);
    void closeWindow(const Conversation& chat);
    Task<> loadDetails(std::shared_ptr<Conversation> chat);
    /// After the user has cleared the chat's history.
    void historyCleared(const Conversation& chat);

    // The inbox
    struct Load {
        /// One page more than is shown.
        bool older = false;
    };
    /// All pages that are shown. It never fails: see `offline` and `error`.
    Task<> load(Load options);
    struct Refresh {
        /// The selected chat, too.
        bool history = false;
        /// All that is held of it.
        bool recheck = false;
    };
    Task<> refresh(Refresh options);

    // Reading
    void acknowledge(const std::shared_ptr<Conversation>& chat, ChatReadReason reason);
    void clearUnread(const Chat& chat);
    Task<> markAllAsRead();
    /// Sends the reports that are still owed for these rows: see `ChatReadQueue::resume`.
    void resumeReads(std::vector<Chat> rows, bool complete, bool filtered);

    // Sending
    /// Sends what stands in the chat's composer.
    void submit(const std::shared_ptr<Conversation>& chat);
    /// Tells the others in the chat whether the user is writing.
    void signalTyping(const QString& chat, bool active);
    /// The user wants a failed send to be tried again, or gone.
    void retrySend(const Conversation& chat, const QString& send);
    void discardSend(Conversation& chat, const QString& send);
    /// Puts a question to an agent, and shows its chat. Throws what to tell the user.
    void ask(Outgoing question, const Chat& chat);
    /// The chat that something is brought back to; none when it is gone.
    Task<std::shared_ptr<Conversation>> replyDestination(QString id);
    void respond(const ChatAlertAction& action);
    bool hasFailedSend(const QString& id) const;
    std::vector<Chat> unsentCandidates() const;

    // Rows
    void openInboxRow(const Chat& chat);
    /// Opens the chat of a row that the inbox shows, and brings files into its draft.
    void drop(const Chat& chat, const QList<QUrl>& files);
    void hideChat(const Chat& chat);
    Task<> mute(Chat chat);
    Task<> pin(Chat chat);

    /// Unfolds a group of photos, or folds it.
    void toggleExpanded(const ChatMediaItem::ID& photos);

    // New chats, and groups that are left
    Task<Chat> directChat(Person person);
    Chat createdGroup(const QString& id, const QString& title);
    Task<> exitGroup(std::shared_ptr<Conversation> chat, GroupExit exit);

    /// What a load of the inbox has changed.
    struct InboxChange {
        std::vector<Chat> previous;
        /// The chat that the user looks at; empty for none.
        QString viewing;
        /// It was the first load.
        bool initial;
        /// There are more pages than before.
        bool paging;
        /// The service has no other rows.
        bool complete;
    };

Q_SIGNALS:
    /// Every event of the channel, for all who follow one, before the store acts on it.
    void received(const ChatEvent& event);
    void inboxChanged(const InboxChange& change);
    /// Nothing in the chat waits to be read any longer: its notifications go.
    void settled(const QString& room);
    /// The service knows that the chat was read up to this message.
    void readConfirmed(const QString& room, const QString& message);
    /// The chat's history was cleared or the chat left: what is remembered of places in it is void.
    void cleared(const QString& room);
    /// A reply to a notification could not be sent: the chat has to be shown.
    void replyFailed(const QString& room);

private:
    /// A chat is read up to a message.
    struct Reading {
        QString chat;
        QString message;
        /// The user has the chat open.
        bool opened = false;
        /// By opening it.
        bool opening = false;
        bool fromAlert = false;
        /// The chat's row, for a chat that may not be among the loaded ones.
        std::optional<Chat> snapshot;
    };
    /// A count of unread messages, and the last message of the row that it belongs to.
    struct Unread {
        qint64 count;
        std::optional<QString> last;
    };

    // State
    Task<> restore();
    Task<> own(Task<> work);
    void setChats(std::vector<Chat> rows);
    /// The row, and the same row in the chat's conversation.
    void changeChat(const QString& id, const std::function<void(Chat&)>& change);
    void insertRow(const Chat& row);

    // Rooms
    void show(std::shared_ptr<Conversation> chat);
    void setWindow(const QString& id, std::shared_ptr<Conversation> chat);
    void keepForViews(std::shared_ptr<Conversation> chat);
    static void release(Conversation& chat);
    void keepWhileImporting(std::shared_ptr<Conversation> chat);
    void forgetRecent(const QString& id);
    void updateRooms();
    QString viewedRoom() const;

    // Events
    void receive(const ChatEvent& event);
    void connected();
    void messageDeleted(const QString& room, const QString& message);
    void messageUpdated(const ChatEvent& event);
    bool chatChanged(const ChatEvent& event);
    void scheduleRefresh(const ChatEvent& event);
    Task<> refreshAfterEvents();
    Task<> reloadWindow(std::shared_ptr<Conversation> chat);
    void receiveClear(const QString& room, qint64 through);
    void clearRow(const QString& room, qint64 through, const Conversation* chat);

    // Recovery
    void scheduleRecovery();
    Task<bool> recover();
    Task<> recover(std::shared_ptr<Conversation> chat);
    bool isOpen(const Conversation& chat) const;

    // The inbox
    struct Inbox {
        std::vector<Chat> rows;
        bool more = false;
    };
    Task<> loadInbox(int wanted, bool refreshing);
    Task<Inbox> fetchInbox(int wanted) const;
    void accept(Inbox inbox, int wanted);
    void fail(const std::exception& failure, bool refreshing);
    Task<> updateBadge();

    // Reading and rows
    void markRead(const Reading& reading);
    Task<> readEnded(Reading reading, std::optional<Unread> before, ChatReadQueue::Outcome outcome);
    void setUnread(const QString& id, const Unread& unread);
    Task<> readAll();
    Task<> changeMute(Chat chat);
    Task<> changePin(Chat chat);
    void confirmMute(bool muted, const QString& id);
    Task<> openReceipt(QString chat) const;
    Task<> leave(std::shared_ptr<Conversation> chat, Endpoint request);
    Task<> showFailedReply(std::shared_ptr<Conversation> room, QString reply);

    std::shared_ptr<Conversation> selection;
    /// Every chat that the store has made, as long as somebody holds it.
    std::map<QString, std::weak_ptr<Conversation>> rooms;
    /// Counts them as they are made: bindings then look for them again.
    QProperty<int> roomsMade;
    /// Chats shown before, the last one first: going back to them is immediate.
    std::vector<std::shared_ptr<Conversation>> recentRooms;
    /// Chats that bring files into their drafts. They go on with that when nothing shows them.
    std::map<QString, std::shared_ptr<Conversation>> importing;
    bool attached = false;
    bool stopped = false;
    /// What the disk holds is shown.
    Answer<std::monostate> restored;

    /// How many pages of the inbox are shown.
    int pages = 1;
    /// The inbox was asked for again while it was loading.
    bool again = false;
    /// Counts the changes of rows on this computer. A load that was under way then brings old rows.
    int inboxRevision = 0;
    int badgeRevision = 0;
    bool needsInboxRecovery = false;
    bool needsBadgeRecovery = false;
    bool checkDeliveryOnRefresh = false;
    /// Chats to reload once a burst of events is over.
    QSet<QString> pendingRooms;
    bool refreshIsScheduled = false;

    TicklePreviews tickles;
    ChatReadQueue reads;
    ChatRefreshRetry refreshRetry;
    RunningTask listener;
    RunningTask badgeRefresh;
    TaskScope scope;
};
