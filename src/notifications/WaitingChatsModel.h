#pragma once

#include "ChatStore.h"
#include "CoalescedReload.h"
#include "DeferredObserver.h"
#include "InboxFocus.h"
#include "RowModel.h"
#include "ViewModel.h"

/// A chat that mentions the user.
struct MentioningChat {
    QString id;
    QString name;
    Chat chat;

    bool operator==(const MentioningChat&) const = default;
};
BOOST_DESCRIBE_STRUCT(MentioningChat, (), (id, name, chat))

/// Finds the pending approvals or new mentions in all chats, while the panel shows them.
class WaitingChatsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<MentioningChat, &MentioningChat::id>;

    // Both are set once.
    /// Look for approvals instead of mentions.
    OBSERVED(bool, approvals)
    OBSERVED(ChatStore*, store)
    /// Finds the chats.
    DERIVED(InboxFocus*, found)
    ROWS(Rows, mentions)
    DERIVED(bool, loading)
    /// The id of the chat that is being opened, or empty.
    DERIVED(QString, opening)
    /// Why the last operation has failed, or empty.
    DERIVED(QString, error)

public:
    WaitingChatsModel();

    /// Opens the chat at the first mention that the user hasn't seen.
    Q_INVOKABLE void open(int row);
    Q_INVOKABLE void loadMore();
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// Emitted after the main window has opened the chat.
    void opened();

protected:
    void begin() override;

private:
    void update();
    Task<> show(Chat chat);

    /// Not shared with the main window or other lists, which have their own filters and results.
    std::shared_ptr<InboxFocus> focus;
    DeferredObserver sources{[this] { update(); }};
    ObservedValue<QString> mentionError;
    CoalescedReload reloads{[this] { return found->reload(); }};
    RunningTask showing;
    TaskScope scope;
};
