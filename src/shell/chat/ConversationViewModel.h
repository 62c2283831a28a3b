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

/// One chat on the screen: what its messages, its title and its composer show, and what happens to the chat
/// because the user looks at it.
class ConversationViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Of the screen. The first four stay as they are.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    /// Gets the messages from here: a binding in the view would keep each state of them until its garbage is
    /// collected.
    OBSERVED(MessageList*, messageList)
    /// The chat has a window of its own, beside the main one.
    OBSERVED(bool, ownWindow)
    OBSERVED(bool, windowActive)
    /// Something lies over the messages.
    OBSERVED(bool, covered)

    Q_PROPERTY(TranscriptState* timeline READ read_timeline CONSTANT)
    Q_PROPERTY(MessageSelection* selection READ read_selection CONSTANT)
    DERIVED(bool, group)
    /// The account's choices for the look of its chats; null shows the usual look.
    DERIVED(AppAppearance*, appearance)
    /// Who is typing in a group; empty in other chats.
    DERIVED(QString, typingNames)
    DERIVED(QString, typingSummary)
    DERIVED(bool, loadingOlder)
    /// Nothing can be shown before the first page has come.
    DERIVED(bool, loadingFirst)
    DERIVED(bool, empty)
    /// A jump is still looking for its message.
    DERIVED(bool, jumping)

    /// What could not be loaded; empty for nothing.
    DERIVED(QString, failure)
    /// Of the chat's agent, as long as the chat tells how far it is; null otherwise.
    DERIVED(VynComputer*, computer)
    /// Stands in place of the composer; empty where the user may write.
    DERIVED(QString, restriction)

public:
    ConversationViewModel();
    ~ConversationViewModel() override;

    TranscriptState* read_timeline() { return &timeline; }
    MessageSelection* read_selection() { return &selection; }

    /// What the list shows: see `MessageList::seen`.
    Q_INVOKABLE void report(const QStringList& messages, bool end, bool start, int revision);
    /// Sends what stands in the composer.
    Q_INVOKABLE void submit();
    /// Loads again what failed.
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// Something has happened in the chat that is only seen, for screen readers.
    void told(const QString& words);

protected:
    void begin() override;

private:
    /// Acts when a value has become another one, after all that changes together with it.
    template <class Value, class Action>
    void follow(Value value, Action action);
    /// Does work that belongs to a value: another value ends it and begins anew.
    template <class Value, class Work>
    void workOn(Value value, Work work);

    void showMessages();
    void showState();
    void followChat();
    void followNews();
    void followTyping();
    Task<> expireTyping(QDateTime at);
    MessageCollection messages() const;
    /// Of the chat's agent; null where none is known.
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
    ObservedValue<MessageCollection> collection;
    /// The screen outlives the selection of its chat by a moment.
    std::shared_ptr<Conversation> held;
    QPointer<ChatStore> chats;
    /// See `ChatVisits::revision`.
    int visit = 0;
    TypingSignal typing;
    RunningTask opening;
    RunningTask retrying;
    std::vector<std::shared_ptr<void>> followed;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
