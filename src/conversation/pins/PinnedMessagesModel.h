#pragma once

#include "Conversation.h"
#include "Follower.h"
#include "MessageSummary.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The messages that are pinned in a group.
class PinnedMessagesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row : MessageSummary {
        bool canUnpin = false;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::messageId>;

    // It stays as it is.
    OBSERVED(Conversation*, room)
    ROWS(Rows, rows)
    /// Nothing can be shown yet.
    DERIVED(bool, loading)
    /// Why they could not be loaded; empty for no reason.
    DERIVED(QString, error)
    /// A pin is being changed: no other can.
    DERIVED(bool, busy)

    Q_INVOKABLE void load();
    Q_INVOKABLE void unpin(const QString& message);

protected:
    void begin() override;

private:
    Task<> fetch();
    void show();

    std::vector<ChatMessage> messages;
    Follower listChange{[this] { load(); }};
    /// The user may become an administrator, or be one no longer.
    Follower roleChange{[this] { show(); }};
    RunningTask running;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(PinnedMessagesModel::Row, (MessageSummary), (canUnpin))
