#pragma once

#include "Attempt.h"
#include "ChatMessage.h"
#include "Conversation.h"
#include "Follower.h"
#include "MessageSummary.h"
#include "RowModel.h"
#include "ViewModel.h"

class HistoryPassage;

/// One message and the answers to it, as the service has them.
class ReplyPanelModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<MessageSummary, &MessageSummary::messageId>;

    // They stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)

    /// The message itself: one row. None once it can't be shown any longer.
    ROWS(Rows, parent)
    ROWS(Rows, replies)
    ATTEMPT(loading)
    DERIVED(bool, hasMore)

public:
    /// Begins, or begins anew.
    Q_INVOKABLE void load();

Q_SIGNALS:
    /// The message is gone.
    void ended();

protected:
    void begin() override;

private:
    void showParent();
    void showReplies();
    Task<> fetch(ChatMessage message);

    /// Those that the chat holds, by id. They only tell that there are others now.
    ObservedValue<QStringList> answers;
    /// The message may stand in a part of the history that the chat leaves meanwhile.
    std::vector<std::shared_ptr<HistoryPassage>> held;
    Follower parentChange{[this] { showParent(); }};
    Follower listChange{[this] { load(); }};
    std::vector<ChatMessage> known;
    Follower dates{[this] { showReplies(); }};
    TaskScope scope;
};
