#pragma once

#include "ChatRefreshRetry.h"
#include "Conversation.h"

class ChatDeliveryQueue;
class ChatEvents;
class ChatVisits;
class Inbox;
class InboxFocus;
class OnlinePresence;
enum class GroupExit;
struct ChatEvent;

/// The chats of one signed-in session that are open or at hand: it keeps them, and brings them what the
/// realtime channel tells.
class ChatStore : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")

    Q_PROPERTY(Inbox* inbox READ read_inbox CONSTANT)
    Q_PROPERTY(InboxFocus* focus READ read_focus CONSTANT)
    Q_PROPERTY(ChatVisits* visits READ read_visits CONSTANT)
    Q_PROPERTY(OnlinePresence* presence READ read_presence CONSTANT)
    /// The chat that the main window has selected; null for none.
    DERIVED(Conversation*, active)
    /// What was shown last stands there again, as far as the disk holds it.
    DERIVED(bool, restored)
    /// The main window shows the contacts in place of the chat.
    OBSERVED(bool, showingContacts)
    /// The main window has the focus.
    OBSERVED(bool, windowActive)
    /// The chat of the chat window that is in front; empty for none.
    OBSERVED(QString, frontRoom)
    /// A chat that the main window is asked to show; empty for none.
    OBSERVED(QString, askedChat)

public:
    explicit ChatStore(Session session);
    void end() override;

    Inbox& inbox;
    ChatEvents& events;
    ChatDeliveryQueue& deliveryQueue;
    /// The chats that have windows of their own, by id.
    QProperty<std::map<QString, std::shared_ptr<Conversation>>> windows;

    Inbox* read_inbox() const { return &inbox; }
    InboxFocus* read_focus() const;
    ChatVisits* read_visits() const;
    OnlinePresence* read_presence() const;

    // The main window, and the channel
    /// Opens the channel, or announces an open one again. From now on the window reloads the inbox and its
    /// chat when the channel is connected.
    void attachWindow();
    /// The channel stays open, for chat windows and notifications.
    void detachWindow();

    // Chats that are held
    std::shared_ptr<Conversation> retainedRoom(const QString& id) const;
    /// The one conversation of a room, up to date with the row.
    std::shared_ptr<Conversation> conversation(const Chat& row);
    std::map<QString, std::shared_ptr<Conversation>> openRooms() const;
    bool isOpen(const Conversation& chat) const;
    /// The open ones and those shown before, the last one first.
    std::vector<std::shared_ptr<Conversation>> atHand() const;
    /// The chat that the user looks at; empty for none.
    QString viewedRoom() const;

    struct Selection {
        /// The user can go back to where they are now.
        bool remembering = true;
    };
    void select(std::optional<Chat> chat, Selection options);
    void select(std::optional<Chat> chat) { select(std::move(chat), {}); }
    /// Selects it, and has the main window come forward with it.
    void bringForward(const Chat& chat);
    void prepareWindow(const Chat& chat);
    void closeWindow(const Conversation& chat);
    /// A chat that is looked at beside the open ones, in a window of that part; empty for none.
    void follow(const Belonging& viewer, const QString& room);

    Task<> loadDetails(std::shared_ptr<Conversation> chat);
    struct Refresh {
        /// The selected chat, too.
        bool history = false;
        /// All that is held of it.
        bool recheck = false;
    };
    Task<> refresh(Refresh options);
    /// After the user has cleared the chat's history.
    void historyCleared(const Conversation& chat);
    void hideChat(const Chat& chat);
    Task<> exitGroup(std::shared_ptr<Conversation> chat, GroupExit exit);

private:
    Task<> restore();
    Task<> checkLeftovers();

    // Rooms
    void show(std::shared_ptr<Conversation> chat);
    void setWindow(const QString& id, std::shared_ptr<Conversation> chat);
    void forgetRecent(const QString& id);
    void updateRooms();
    /// Unless somebody comes back to the chat within some minutes.
    void releasePhotosLater(Conversation& chat);
    Task<> leave(std::shared_ptr<Conversation> chat, Endpoint request);

    // Events
    void receive(const ChatEvent& event);
    void connected();
    void messageDeleted(const QString& room, const QString& message);
    void messageUpdated(const ChatEvent& event);
    bool chatChanged(const ChatEvent& event);
    void scheduleRefresh(const ChatEvent& event);
    Task<> refreshAfterEvents();
    Task<> catchUp(std::shared_ptr<Conversation> chat);
    Task<> reloadWindow(std::shared_ptr<Conversation> chat);
    void receiveClear(const QString& room, qint64 through);
    void clearRow(const QString& room, qint64 through, const Conversation* chat);

    // Recovery
    void scheduleRecovery();
    Task<bool> recover();
    Task<> recover(std::shared_ptr<Conversation> chat);

    std::shared_ptr<Conversation> selection;
    /// Every chat that the store has made, as long as somebody holds it.
    std::map<QString, std::weak_ptr<Conversation>> rooms;
    /// Counts them as they are made: bindings then look for them again.
    QProperty<int> roomsMade;
    /// Chats shown before, the last one first: going back to them is immediate.
    std::vector<std::shared_ptr<Conversation>> recentRooms;
    std::map<const Belonging*, QString> followed;
    bool attached = false;
    bool ended = false;
    bool checkDeliveryOnRefresh = true;
    /// Chats in which an earlier run has left messages unsent; none before they were looked for.
    std::optional<std::vector<std::shared_ptr<Conversation>>> leftovers;
    /// A burst of events has begun, and what they tell of is reloaded soon.
    bool refreshIsDue = false;

    ChatRefreshRetry refreshRetry;
    RunningTask listener;
};
