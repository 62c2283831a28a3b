#pragma once

#include "CoalescedReload.h"
#include "Conversation.h"
#include "DeferredObserver.h"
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

    // Set only once.
    OBSERVED(Conversation*, conversation)
    ROWS(Rows, rows)
    /// There is nothing to show yet.
    DERIVED(bool, loading)
    /// Why the messages couldn't be loaded, or empty.
    DERIVED(QString, error)
    /// A message is being pinned or unpinned, so no other one can be changed.
    DERIVED(bool, busy)

    Q_INVOKABLE void load();
    Q_INVOKABLE void unpin(const QString& message);

protected:
    void begin() override;

private:
    Task<> fetch();
    void show();

    std::vector<ChatMessage> messages;
    DeferredObserver listChange{[this] { load(); }};
    /// The user may become an admin, or lose this role.
    DeferredObserver roleChange{[this] { show(); }};
    CoalescedReload reloads{[this] { return fetch(); }};
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(PinnedMessagesModel::Row, (MessageSummary), (canUnpin))
