#pragma once

#include "ChatMediaItem.h"
#include "HistoryPassage.h"
#include "MessageScroll.h"
#include "MessageVisibility.h"
#include "Observed.h"
#include "TranscriptPosition.h"
#include "TranscriptWindow.h"

enum class ChatReadReason;

/// The part of a chat's history that a view shows, and its scroll position. This class opens the chat at the
/// right position, follows new messages, jumps to a message and back, and loads older messages.
class TranscriptState : public QObject {
    Q_OBJECT
    QML_ELEMENT

    /// Set once, before anything else.
    OBSERVED(Conversation*, conversation)
    /// The part of the older history that is shown instead of the newest messages, or null.
    DERIVED(HistoryPassage*, passage)
    /// The end of the transcript is in view.
    DERIVED(bool, nearBottom)
    /// The id of the message below the unread marker, or empty.
    DERIVED(QString, firstUnread)
    /// The id of the message that a jump has just reached, or empty.
    DERIVED(QString, highlighted)
    /// The id of the message to jump to, or empty.
    OBSERVED(QString, jumpTarget)
    /// Why the last jump failed; otherwise empty.
    DERIVED(QString, jumpError)
    /// The list has been scrolled to its first position.
    DERIVED(bool, positioned)
    /// The place where the user stopped reading could not be loaded.
    DERIVED(bool, restoreFailed)
    /// `goBack` can return to the position before a jump.
    DERIVED(bool, canGoBack)
    /// The person has scrolled close to the start, so that older messages are needed.
    DERIVED(bool, shouldLoadOlder)
    /// The id of the newest message in `passage`, if it is in view and newer ones should be loaded; otherwise
    /// empty.
    DERIVED(QString, newerCursor)

public:
    TranscriptState();

    const std::shared_ptr<MessageScroll> motion = std::make_shared<MessageScroll>();
    QProperty<TranscriptWindow> window;
    QProperty<TranscriptPosition> scrollPosition;
    /// The photo that the media viewer was showing when it closed. Set for a moment.
    QProperty<std::optional<ChatMediaItem::ID>> returnedPhoto;

    const std::vector<SharedMessage>& rows() const;
    const History& history() const;
    const MessageVisibility& visibility() const { return visible; }
    bool hasPreviousPosition() const { return previous.value().has_value(); }
    /// `readReason` hasn't reported the chat as opened yet.
    bool waitingForOpen() const { return opening; }

    // Opening and following
    struct Opening {
        std::function<Task<std::optional<ReadingPosition>>()> savedPosition;
        /// Called when the chat may be marked as read.
        std::function<void()> read;
    };
    /// Shows the chat where the user left it, at its first unread message or at its end, and loads what is
    /// new.
    Task<> open(Opening opening);
    /// Call this when the newest message has changed. `previous` is the id of the old one, and `saved` that
    /// of the saved position.
    void tailChanged(const QString& previous, const QString& saved);
    void revealFailure();

    // Reading
    std::optional<ReadingPosition> savedPosition() const;
    /// Returns the reason to mark the chat as read, or nothing.
    std::optional<ChatReadReason> readReason();

    // Jumps
    /// Jumps to `jumpTarget`. When the target changes, cancel this task and call `jump` again.
    Task<> jump();
    Q_INVOKABLE void latest();
    Q_INVOKABLE void goBack();
    /// Takes over a jump that was requested outside of this view.
    void takeInboxJump();
    void cancelNavigation();
    void returnToPhoto(const ChatMediaItem::ID& item);

    // More history
    Task<> extend(HistoryPassage::Direction direction);
    /// Like `extend`, but this object runs the task, so the caller may be deleted before it ends.
    void startExtending(HistoryPassage::Direction direction);
    /// Called with what the list shows: the visible messages, its newest row, and whether its end or start is
    /// near.
    void report(const QStringList& seen, const QString& last, bool end, bool start);
    /// Call this when `shouldLoadOlder` becomes true.
    void requestOlderPage();
    Q_INVOKABLE void loadOlder();

Q_SIGNALS:
    /// A jump has reached this message.
    void visited(const QString& message);
    /// A jump has failed because its target is gone.
    void jumpFailed(const QString& message);
    /// The target of a jump belongs to this voice session.
    void callOpened(const QString& session);

private:
    struct Place {
        /// Absent for the end of the chat.
        std::optional<ReadingPosition> mark;
        std::shared_ptr<HistoryPassage> passage;
        int revision = 0;
        bool operator==(const Place&) const = default;
    };

    /// Bypasses bindings, because the chat never changes.
    Conversation& currentConversation() const { return *conversation.valueBypassingBindings(); }
    const Chat& chat() const { return currentConversation().chat.value(); }
    void setPassage(std::shared_ptr<HistoryPassage> passage);
    /// The list has no position yet, and no jump is going to provide one.
    bool isUnplaced() const { return !positioned && jumpTarget.value().isEmpty(); }
    bool reachesEnd() const;
    QString unreadStart() const;
    Task<> findRows(size_t count);
    void position(const std::optional<ReadingPosition>& saved);
    void keepPlace();
    Task<> restore(ReadingPosition saved);
    Task<> openUnread(qint64 after);
    void failToRestore(const std::exception& error);
    void show(std::shared_ptr<HistoryPassage> passage);
    void show(const std::optional<QString>& message);
    void scroll(TranscriptPosition::Target target);
    bool revealEarlier();

    std::optional<Place> place() const;
    Task<bool> locate(QString target);
    Task<> waitForLoads(QString target);
    Task<> fetch(QString target);
    Task<> showTarget(QString target, std::optional<Place> before);
    void fail(const QString& target, const std::exception& error);
    void center(const QString& message);

    Task<> loadOlderPage();
    void askForMore();

    QProperty<std::shared_ptr<HistoryPassage>> shownPassage;
    QProperty<std::optional<Place>> previous;
    /// The id of the newest message in the passage if it is in view, otherwise empty.
    QProperty<QString> reportedEnd;
    QProperty<bool> needsOlderPage;
    MessageVisibility visible;
    /// The start of the list was in view at the last report.
    bool startInView = false;
    /// The chat is still being opened, so existing messages may not be loaded yet.
    bool openingLoad = true;
    bool opening = true;
    /// The user has seen the newest message since the unread marker was set.
    bool caughtUp = false;
    bool loadingPage = false;
    TaskScope scope;
};
