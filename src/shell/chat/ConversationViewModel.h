#pragma once

#include "AppAppearance.h"
#include "ChatStore.h"
#include "MessageCollection.h"
#include "MessageSelection.h"
#include "TranscriptState.h"
#include "TypingSignal.h"
#include "ViewModel.h"

#include <QPointer>

class MessageList;
class VynComputer;

/// The state of a chat view: what its messages, title and composer show. Marks messages as read and loads
/// further ones while the user looks at the chat.
class ConversationViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Set by the view. `store`, `conversation`, `messageList` and `ownWindow` are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, conversation)
    /// Set from here: a binding in QML would keep each version of the messages in memory until the next
    /// garbage collection.
    OBSERVED(MessageList*, messageList)
    /// The chat is in a window of its own, not in the main window.
    OBSERVED(bool, ownWindow)
    OBSERVED(bool, windowActive)
    /// A sheet or pane covers the messages.
    OBSERVED(bool, covered)

    Q_PROPERTY(TranscriptState* timeline READ read_timeline CONSTANT)
    Q_PROPERTY(MessageSelection* selection READ read_selection CONSTANT)
    DERIVED(bool, group)
    /// The account's settings for the appearance of chats; null for the default appearance.
    DERIVED(AppAppearance*, appearance)
    /// The names of the people who are typing in a group; empty in other chats.
    DERIVED(QString, typingNames)
    DERIVED(QString, typingSummary)
    DERIVED(bool, loadingOlder)
    /// There is nothing to show until the first page has been loaded.
    DERIVED(bool, loadingFirst)
    DERIVED(bool, empty)
    /// A jump is still loading its message.
    DERIVED(bool, jumping)

    /// The error message if messages couldn't be loaded, or empty.
    DERIVED(QString, failure)
    /// The computer of the chat's agent while its setup is shown in the chat; otherwise null.
    DERIVED(VynComputer*, computer)
    /// Shown instead of the composer; empty if the user may write.
    DERIVED(QString, restriction)
    /// The text of the draft, if the user can't write in this chat any more; otherwise empty.
    DERIVED(QString, leftDraft)

public:
    ConversationViewModel();
    ~ConversationViewModel() override;

    TranscriptState* read_timeline() { return &timeline; }
    MessageSelection* read_selection() { return &selection; }

    /// Called with the visible messages: see `MessageList::seen`.
    Q_INVOKABLE void report(const QStringList& messages, bool end, bool start, int revision);
    Q_INVOKABLE void submit();
    /// Repeats a load that has failed.
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// Emitted for screen readers when something has happened that is only visible.
    void announced(const QString& words);

protected:
    void begin() override;

private:
    /// Calls `action` after `value` has changed. It runs from the event loop, when all related values have
    /// been updated, too.
    template <class Value, class Action>
    void follow(Value value, Action action);
    /// Runs a task for as long as `value` stays the same. A new value cancels it and starts another one.
    template <class Value, class Work>
    void runFor(Value value, Work work);

    void showMessages();
    void showState();
    void followChat();
    void followNews();
    void followTyping();
    Task<> expireTyping(QDateTime at);
    MessageCollection messages() const;
    /// The computer of the chat's agent, or null.
    VynComputer* agentComputer() const;
    bool awaitsGreeting() const;
    QStringList whoIsTyping() const;

    void open();
    void read();
    bool isInFront() const;
    bool isSeen() const;
    QString positionKey() const;
    void leave();
    void savePosition();

    TranscriptState timeline;
    MessageSelection selection{timeline};
    /// A value of its own, because each notification about typing would create `collection` again.
    ObservedValue<bool> someoneTypes;
    ObservedValue<MessageCollection> collection;
    /// Keeps the chat alive, because the view still exists for a moment after another chat was selected.
    std::shared_ptr<Conversation> keptChat;
    QPointer<ChatStore> chats;
    /// See `ChatVisits::revision`.
    int visit = 0;
    TypingSignal typing;
    RunningTask opening;
    RunningTask retrying;
    std::vector<std::shared_ptr<void>> observers;
    TaskScope scope;
};
