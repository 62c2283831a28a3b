#pragma once

#include "ChatRefreshRetry.h"
#include "Conversation.h"

class ChatDeliveryQueue;
class ChatEvents;
class ChatReadQueue;
class ChatVisits;
class Inbox;
class InboxFocus;
class OnlinePresence;
enum class GroupExit;
struct ChatEvent;

/// The open and recent chats of a signed-in session. Keeps them in memory and updates them after events of
/// the realtime channel.
class ChatStore : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")

    Q_PROPERTY(Inbox* inbox READ read_inbox CONSTANT)
    Q_PROPERTY(InboxFocus* focus READ read_focus CONSTANT)
    Q_PROPERTY(ChatVisits* visits READ read_visits CONSTANT)
    Q_PROPERTY(OnlinePresence* presence READ read_presence CONSTANT)
    /// The chat that is selected in the main window, or null.
    DERIVED(Conversation*, active)
    /// The inbox and the last open chat have been restored from the disk.
    DERIVED(bool, restored)
    /// The main window shows the contacts instead of the chat.
    OBSERVED(bool, showingContacts)
    /// The main window has the focus.
    OBSERVED(bool, windowActive)
    /// The id of the chat whose own window has the focus, or empty.
    OBSERVED(QString, frontConversation)
    /// The id of a chat that the main window should show, or empty.
    OBSERVED(QString, askedChat)

public:
    explicit ChatStore(Session session);
    void end() override;

    Inbox& inbox;
    ChatEvents& events;
    ChatDeliveryQueue& deliveryQueue;
    /// The chats that are open in windows of their own, by id.
    QProperty<std::map<QString, std::shared_ptr<Conversation>>> windows;

    Inbox* read_inbox() const { return &inbox; }
    InboxFocus* read_focus() const;
    ChatVisits* read_visits() const;
    OnlinePresence* read_presence() const;

    // The main window and the realtime channel
    /// Opens the channel, or emits `connected` again if it is open. From now on, the main window reloads the
    /// inbox and its chat whenever the channel connects.
    void attachWindow();
    /// The channel stays open for notifications and for other windows.
    void detachWindow();

    // Loaded chats
    std::shared_ptr<Conversation> retainedConversation(const QString& id) const;
    /// Returns the only conversation object for this chat, and updates it from the row.
    std::shared_ptr<Conversation> conversation(const Chat& row);
    std::map<QString, std::shared_ptr<Conversation>> openConversations() const;
    bool isOpen(const Conversation& chat) const;
    /// The open and recent chats, with the most recent first.
    std::vector<std::shared_ptr<Conversation>> loadedChats() const;
    /// The id of the chat that the user is looking at, or empty.
    QString viewedConversation() const;

    struct Selection {
        /// Adds the current place to the history of the back button.
        bool remembering = true;
    };
    void select(std::optional<Chat> chat, Selection options);
    void select(std::optional<Chat> chat) { select(std::move(chat), {}); }
    /// Selects the chat and brings the main window to the front.
    void bringForward(const Chat& chat);
    void prepareWindow(const Chat& chat);
    void closeWindow(const Conversation& chat);
    /// Keeps the chat's events subscribed for `viewer`, which shows it outside of the usual windows. An empty
    /// id ends that.
    void follow(const OwnedPart& viewer, const QString& conversation);

    Task<> loadDetails(std::shared_ptr<Conversation> chat);
    struct Refresh {
        /// Also reload the selected chat.
        bool history = false;
        /// Also reload its older messages.
        bool recheck = false;
    };
    Task<> refresh(Refresh options);
    void historyCleared(const Conversation& chat);
    void hideChat(const Chat& chat);
    Task<> exitGroup(std::shared_ptr<Conversation> chat, GroupExit exit);

private:
    Task<> restore();
    /// Saves the open chat for the next start.
    void saveSelection() const;
    Task<> checkLeftovers();

    // Chats
    void show(std::shared_ptr<Conversation> chat);
    void setWindow(const QString& id, std::shared_ptr<Conversation> chat);
    void forgetRecent(const QString& id);
    void updateConversations();
    /// Removes the chat's photos from memory after a while, unless the chat is opened again.
    void releasePhotosLater(Conversation& chat);
    Task<> leave(std::shared_ptr<Conversation> chat, Endpoint request);

    // Events
    void receive(const ChatEvent& event);
    void connected();
    void messageDeleted(const QString& conversation, const QString& message);
    void messageUpdated(const ChatEvent& event);
    bool chatChanged(const ChatEvent& event);
    void scheduleRefresh(const ChatEvent& event);
    Task<> refreshAfterEvents();
    Task<> catchUp(std::shared_ptr<Conversation> chat);
    Task<> reloadWindow(std::shared_ptr<Conversation> chat);
    void receiveClear(const QString& conversation, qint64 through);
    void clearRow(const QString& conversation, qint64 through, const Conversation* chat);

    // Recovery
    void scheduleRecovery();
    Task<bool> recover();
    Task<> recover(std::shared_ptr<Conversation> chat);

    std::shared_ptr<Conversation> selection;
    /// All chats that have been created and are still in use.
    std::map<QString, std::weak_ptr<Conversation>> conversations;
    /// Incremented with each new chat, so that bindings look it up again.
    QProperty<int> conversationsMade;
    /// Chats that were open before, with the most recent first. Kept in memory so that they open immediately.
    std::vector<std::shared_ptr<Conversation>> recentConversations;
    std::map<const OwnedPart*, QString> followed;
    bool attached = false;
    bool ended = false;
    bool checkDeliveryOnRefresh = true;
    /// Chats with unsent messages from earlier runs; absent until they have been searched for.
    std::optional<std::vector<std::shared_ptr<Conversation>>> leftovers;
    /// A reload is scheduled for the events that have just arrived.
    bool refreshIsDue = false;

    ChatReadQueue& readQueue;
    ChatRefreshRetry refreshRetry;
    RunningTask listener;
};
