#pragma once

#include "AsyncAction.h"
#include "ChatMessage.h"
#include "CoalescedReload.h"
#include "Conversation.h"
#include "DeferredObserver.h"
#include "MessageSummary.h"
#include "RowModel.h"
#include "ViewModel.h"

class HistoryPassage;

/// A message and the replies to it, as the service returns them.
class ReplyPanelModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<MessageSummary, &MessageSummary::messageId>;

    // Both are set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)

    /// The message itself, as a single row. Empty if it can't be shown any more.
    ROWS(Rows, parent)
    ROWS(Rows, replies)
    ASYNC_ACTION(loading)
    /// Whether the replies have been loaded. They stay visible while they are reloaded.
    DERIVED(bool, loaded)
    DERIVED(bool, hasMore)

public:
    /// Loads the replies, or reloads them.
    Q_INVOKABLE void load();

Q_SIGNALS:
    /// Emitted when the message can't be shown any more.
    void ended();

protected:
    void begin() override;

private:
    void showParent();
    void showReplies();
    Task<> fetch();

    /// The ids of the replies that the chat has loaded. Only used to notice that there are new ones.
    ObservedValue<QStringList> answers;
    /// Keeps the passage with the message loaded, even if the chat leaves this part of its history.
    std::vector<std::shared_ptr<HistoryPassage>> keptPassages;
    DeferredObserver parentChange{[this] { showParent(); }};
    DeferredObserver listChange{[this] { load(); }};
    std::vector<ChatMessage> known;
    DeferredObserver dates{[this] { showReplies(); }};
    CoalescedReload reloads{[this] { return fetch(); }};
    TaskScope scope;
};
