#pragma once

#include "Chat.h"
#include "ChatDetails.h"
#include "ConfirmedSends.h"
#include "DraftFileImports.h"
#include "HistorySync.h"
#include "MacSession.h"
#include "MessageDocuments.h"
#include "MessageReceipts.h"
#include "Observed.h"
#include "Outgoing.h"
#include "TranscriptMeasurements.h"

class ClearHistory;
class ChatTransfer;
class HistoryPassage;
struct MessageAction;

/// The state of one chat: every screen of it, the history, the delivery and the realtime events read and
/// change this one object. What changes together has a file of its own, beside the feature that it belongs
/// to.
class Conversation : public QObject, public std::enable_shared_from_this<Conversation> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The chat store makes it.")

    /// A page of history is loading.
    OBSERVED(bool, loading)
    /// The first load has not ended.
    OBSERVED(bool, initial)
    /// The last load did not reach the service.
    OBSERVED(bool, offline)
    /// The user can no longer read this chat.
    OBSERVED(bool, accessDenied)
    OBSERVED(bool, sending)
    /// The queued send that is under way; empty for none.
    OBSERVED(QString, sendingID)
    /// A short status of it.
    OBSERVED(QString, sendProgress)
    OBSERVED(QString, historyError)
    OBSERVED(QString, sendError)
    OBSERVED(QString, actionError)
    /// The user's setting for read receipts is being saved.
    OBSERVED(bool, savingReceipts)
    /// The message to show when the chat is next shown; empty for none.
    OBSERVED(QString, pendingMainJump)
    OBSERVED(int, jumpRevision)
    OBSERVED(bool, showFailedSend)
    /// The queued sends must be compared with the history before anything is sent again.
    OBSERVED(bool, needsOutboxCheck)
    OBSERVED(int, pinRevision)
    OBSERVED(int, quoteRevision)

public:
    Conversation(Chat chat, MacSession session);
    ~Conversation() override;

    static QString draftKey(const QString& account, const QString& chat);

    // State
    const MacSession session;
    ObservedValue<Chat> chat;
    QProperty<std::optional<ChatDetails>> details;
    /// When each typing indicator ends, by user; in a direct chat by the chat.
    ObservedValue<std::map<QString, QDateTime>> typing;
    /// Messages fetched for quotes, by id.
    ObservedValue<std::map<QString, SharedMessage>> quoted;
    QProperty<ConfirmedSends> confirmedSends;
    MessageReceipts receipts;
    MessageDocuments documents;
    /// They go with every change of the history.
    const std::shared_ptr<TranscriptMeasurements> rowHeights = std::make_shared<TranscriptMeasurements>();
    DraftFileImports fileImports{*this};
    HistorySync historySync;
    /// Slices of older history that are open, held by whoever shows them.
    std::vector<std::weak_ptr<HistoryPassage>> passages;
    /// The last message that the service knows as read.
    QString lastRead;
    /// Queued sends have arrived.
    std::function<void()> onDeliveryConfirmed;

    const QString& id() const { return chat.value().conversationId; }
    const QString& accountID() const { return session.account.id; }
    bool isDirect() const { return chat.value().type == u"direct"; }

    const History& history() const { return heldHistory.value(); }
    void setHistory(History history);
    /// The rows of the transcript.
    const std::vector<SharedMessage>& displayedMessages() const { return rows.value(); }
    QBindable<std::vector<SharedMessage>> bindableRows() const { return &rows; }

    const std::vector<Outgoing>& outbox() const { return queued.value(); }
    void setOutbox(std::vector<Outgoing> outbox);
    const Draft& saved() const { return savedDraft.value(); }
    void setSaved(Draft draft);
    const ChatMentionDraft& editor() const { return mentionDraft.value(); }
    void setEditor(ChatMentionDraft editor);
    void removeAttachment(const QUuid& id);
    /// Changes a copy and stores it: `edit(&Conversation::outbox, &Conversation::setOutbox, ...)` in short
    /// form.
    template <class Change>
    void editOutbox(Change change) {
        auto copy = outbox();
        change(copy);
        setOutbox(std::move(copy));
    }
    template <class Change>
    void editHistory(Change change) {
        auto copy = history();
        change(copy);
        setHistory(std::move(copy));
    }

    const std::vector<ChatDetails::Member>& members() const;
    /// How a member is called in this chat; the user is "You".
    QString nameOf(const QString& user) const;
    const Outgoing* failedSend() const;
    /// The user's newest message, while no send is queued.
    std::optional<SharedMessage> latestOwn() const;
    bool canMentionAll() const;

    // Pages of history, clears, and the loss of the chat
    void merge(const HistoryPage& page, bool older, const QDateTime& now);
    void resetMembership(const HistoryPage& page);
    void applyClear(const HistoryPage& page);
    void denyAccess();
    Task<ClearHistory> prepareClear();
    Task<> clearHistory(ClearHistory clear);

    // Typing, and the user's own setting for read receipts
    void setTyping(const QString& user, bool active, const QDateTime& now);
    void clearTyping();
    void expireTyping(const QDateTime& at);
    void invalidateReadReceipts();
    Task<> setReadReceipts(bool enabled);

    // Single messages
    void receiveRecall(const ChatMessage& message);
    void remove(const QString& id);
    void replace(const ChatMessage& update);
    /// Reads a known message again.
    Task<> refreshMessage(QString id);

    // Quotes
    std::optional<SharedMessage> original(const QString& id) const;
    std::optional<SharedMessage> quote() const;
    /// None ends the reply.
    void chooseQuote(const ChatMessage* message);
    Task<> fetchQuote(QString id);

    // Details and actions
    /// False when the service has not sent them.
    Task<bool> loadDetails(bool afterChange);
    Task<bool> perform(MessageAction action, ChatMessage message);
    /// Takes the reaction back when the user has reacted so already.
    void react(const QString& emoji, const ChatMessage& message);
    /// Somebody follows a link in a message.
    Q_INVOKABLE void openLink(const QUrl& link) const;

    // The history on the disk and on the service
    struct Load {
        bool older = false;
        /// Looks again at all that is held.
        bool recheck = false;
        bool openingAtUnread = false;
    };
    /// The newest page, or the next older one. It never fails: see `offline`, `accessDenied` and
    /// `historyError`.
    Task<> load(Load options);
    /// Shows what the disk holds, before the first page has come.
    Task<> restoreHistory();
    Task<> restoreOlderRows();
    /// A page that is not merged into what is held.
    Task<HistoryPage> browseHistory(QString before, int limit);
    void updateFromInbox(const Chat& row);
    std::optional<SharedMessage> loadedMessage(const QString& id) const;
    /// Every row that is held, in order: the newest ones and those of open passages.
    std::vector<SharedMessage> loadedRows() const;
    std::vector<std::shared_ptr<HistoryPassage>> openPassages() const;
    void saveRecent();
    void invalidateCachedMessage(const QString& message, bool edited);
    void cancelReview();

    // Sending
    /// Why the user can't post here; none when posting is allowed.
    std::optional<QString> postingRestriction() const;
    /// Moves the draft into the outbox. The caller then has it delivered.
    bool enqueue();
    /// The first that is not accepted and has not failed for good.
    const Outgoing* nextOutgoing() const;
    /// Sends what is queued, one after the other. Gives the last send whose outcome is unknown.
    Task<std::optional<QString>> drain();
    /// Accepts a send whose message the service has, though its answer was lost.
    Task<> checkInterruptedSend(QString send);
    /// Makes a failed send wait for delivery again.
    void retry(const QString& send);
    /// Failed sends that may have reached the service.
    QSet<QString> interruptedIDs() const;
    bool canEditFailed() const;
    void editFailed(const QString& send);
    void discard(const QString& send);
    /// Takes the sends out of the outbox that the history shows.
    void reconcileOutbox();
    /// Of the file that is being sent.
    QProperty<std::shared_ptr<ChatTransfer>> upload;

    // The receipt of the newest own message
    Task<> updateReceipt();
    Task<Delivery> readers(QString messageID);

private:
    void restoreDraft();
    void restoreOutbox();
    QString draftKey() const { return draftKey(accountID(), id()); }
    void received(const ChatMessage& message, const QDateTime& now);
    Task<HistoryPage> fetchPage(std::optional<QString> before);
    Task<bool> loadPage(std::optional<QString> before, bool openingAtUnread);
    void accept(const HistoryPage& page, bool older, bool rechecks);
    Task<> fail(std::exception_ptr failure, bool newest);
    void askForRecovery();
    void reviewEarlierChanges(const HistoryPage& page);
    Task<> review(History before, HistoryPage page);
    Task<> review(History before, HistoryPage page, std::shared_ptr<HistoryPassage> passage);
    using Messages = std::unordered_map<QString, SharedMessage>;
    void applyReview(const Messages& before, const Messages& after, HistoryPassage* passage);
    const Outgoing* queuedSend(const QString& send) const;
    bool changeSend(const QString& send, const std::function<void(Outgoing&)>& change);
    Task<> deliver(QString send);
    Task<> uploadAndSend(Outgoing send);
    Task<UploadedFile> uploadFile(Attachment file, std::function<void(qint64, qint64)> progress);
    void acceptSend(const QString& send);
    bool shows(const std::vector<SharedMessage>& messages, const Outgoing& send) const;
    void cancelJumps();
    void clearMedia();
    void invalidateQuotes(bool keepingRetries);
    QString typingKey(const QString& user) const;
    void supersede(const QString& id, const HistorySync::Change& change);
    void retryMessage(const QString& id);
    void acceptReceipt(const Delivery& delivery);

    QProperty<History> heldHistory;
    QProperty<std::vector<SharedMessage>> rows;
    QProperty<std::optional<SharedMessage>> latestSent;
    QProperty<std::vector<Outgoing>> queued;
    QProperty<Draft> savedDraft;
    QProperty<ChatMentionDraft> mentionDraft;
    /// Stored sends that this version can't read: they stay as they are, before the others.
    QJsonArray unreadableSends;
    /// When each agent last replied, by typing key: a typing signal that comes just after is late.
    std::map<QString, QDateTime> recentVynReplies;
    std::map<QString, QUuid> quoteRequests;
    int detailsRevision = 0;
    TaskScope scope;
};
