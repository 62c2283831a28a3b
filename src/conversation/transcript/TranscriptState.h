#pragma once

#include "ChatMediaItem.h"
#include "HistoryPassage.h"
#include "MessageScroll.h"
#include "MessageVisibility.h"
#include "Observed.h"
#include "TranscriptPosition.h"
#include "TranscriptWindow.h"

enum class ChatReadReason;

/// What one screen shows of its chat's history, and where it stands in it: how it opens, follows new
/// messages, jumps to a message and back, and goes further into the past.
class TranscriptState : public QObject {
    Q_OBJECT
    QML_ELEMENT

    /// The chat, set once and before all else.
    OBSERVED(Conversation*, conversation)
    /// The slice of older history that is shown in place of the newest messages; null for none.
    DERIVED(HistoryPassage*, passage)
    /// The end of the transcript is in view.
    DERIVED(bool, nearBottom)
    /// The message that the unread marker stands above; empty for none.
    DERIVED(QString, firstUnread)
    /// The message that a jump has just reached; empty for none.
    DERIVED(QString, highlighted)
    /// The message to jump to; empty for none.
    OBSERVED(QString, jumpTarget)
    /// Why the last jump failed; empty for no reason.
    DERIVED(QString, jumpError)
    /// The list has its first position.
    DERIVED(bool, positioned)
    /// The place where the user stopped reading could not be loaded.
    DERIVED(bool, restoreFailed)
    /// There is a place from before a jump.
    DERIVED(bool, canGoBack)
    /// The person has scrolled to where older messages are wanted.
    DERIVED(bool, shouldLoadOlder)
    /// The end of the passage, when it is in view and newer messages are wanted; empty otherwise.
    DERIVED(QString, newerCursor)

public:
    TranscriptState();

    const std::shared_ptr<MessageScroll> motion = std::make_shared<MessageScroll>();
    QProperty<TranscriptWindow> window;
    QProperty<TranscriptPosition> scrollPosition;
    /// The photo that the media viewer was closed on, for a moment.
    QProperty<std::optional<ChatMediaItem::ID>> returnedPhoto;

    const std::vector<SharedMessage>& rows() const;
    const History& history() const;
    const MessageVisibility& visibility() const { return visible; }
    bool hasPreviousPosition() const { return previous.value().has_value(); }
    /// The chat has not been reported as opened.
    bool waitingForOpen() const { return opening; }

    // Opening and following
    struct Opening {
        std::function<Task<std::optional<ReadingPosition>>()> savedPosition;
        /// The chat may now count as read.
        std::function<void()> read;
    };
    /// Shows the chat where the user left it, at its first unread message or at its end, and loads what is
    /// new.
    Task<> open(Opening opening);
    /// Another message is the newest. `previous` was before; `saved` is the message of the saved position.
    void tailChanged(const QString& previous, const QString& saved);
    void revealFailure();

    // Reading
    std::optional<ReadingPosition> savedPosition() const;
    /// Why the chat now counts as read; none when it doesn't.
    std::optional<ChatReadReason> readReason();

    // Jumps
    /// Goes to `jumpTarget`. A new target needs a new call, and the end of this one.
    Task<> jump();
    Q_INVOKABLE void latest();
    Q_INVOKABLE void goBack();
    /// Takes over a jump that was asked for outside the screen.
    void takeInboxJump();
    void cancelNavigation();
    void returnToPhoto(const ChatMediaItem::ID& item);

    // More history
    Task<> extend(HistoryPassage::Direction direction);
    /// The same for whoever may be gone before it has ended.
    void startExtending(HistoryPassage::Direction direction);
    /// What the list shows: the messages in view, its newest row, whether its end or its start is near.
    void report(const QStringList& seen, const QString& last, bool end, bool start);
    /// Answers `shouldLoadOlder`.
    void requestOlderPage();
    Q_INVOKABLE void loadOlder();

Q_SIGNALS:
    /// A jump has reached this message.
    void visited(const QString& message);
    /// The message that a jump looked for is gone.
    void missed(const QString& message);
    /// A jump led into a voice session.
    void callOpened(const QString& session);

private:
    struct Place {
        /// None for the end of the chat.
        std::optional<ReadingPosition> mark;
        std::shared_ptr<HistoryPassage> passage;
        int revision = 0;
        bool operator==(const Place&) const = default;
    };

    /// No binding needs to follow it: it stays the same.
    Conversation& room() const { return *conversation.valueBypassingBindings(); }
    const Chat& chat() const { return room().chat.value(); }
    void setPassage(std::shared_ptr<HistoryPassage> passage);
    /// Neither placed nor on the way somewhere.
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
    Task<> arrive(QString target, std::optional<Place> before);
    void fail(const QString& target, const std::exception& error);
    void center(const QString& message);

    Task<> loadOlderPage();
    void askForMore();

    QProperty<std::shared_ptr<HistoryPassage>> shownPassage;
    QProperty<std::optional<Place>> previous;
    /// The newest row of the passage, while the list is at its end.
    QProperty<QString> reportedEnd;
    QProperty<bool> needsOlderPage;
    MessageVisibility visible;
    /// The start of what is shown was in view at the last report.
    bool startInView = false;
    /// The load that belongs to the opening has not ended: messages may be missing that exist.
    bool openingLoad = true;
    bool opening = true;
    /// The user has seen the newest message since the unread marker was set.
    bool caughtUp = false;
    bool loadingPage = false;
    QPropertyNotifier jumpChange;
    TaskScope scope;
};
