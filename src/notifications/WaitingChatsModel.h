#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "InboxFocus.h"
#include "NewsRead.h"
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

/// What waits for the user in chats, while the panel shows it: approvals or mentions.
class WaitingChatsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<MentioningChat, &MentioningChat::id>;

    // Both are set once.
    /// In place of the mentions.
    OBSERVED(bool, approvals)
    OBSERVED(ChatStore*, store)
    /// Where they come from.
    DERIVED(InboxFocus*, found)
    ROWS(Rows, mentions)
    DERIVED(bool, loading)
    /// The chat that is about to be shown; empty for none.
    DERIVED(QString, opening)
    /// Why something did not work; empty for no reason.
    DERIVED(QString, error)

public:
    WaitingChatsModel();

    /// At its first mention that the user has not seen.
    Q_INVOKABLE void open(int row);
    Q_INVOKABLE void loadMore();
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// The main window has the chat.
    void opened();

protected:
    void begin() override;

private:
    void update();
    Task<> show(Chat chat);

    /// Its own: the filter of the main window stays as it is, and nothing is left over from another list.
    std::shared_ptr<InboxFocus> focus;
    Follower sources{[this] { update(); }};
    ObservedValue<QString> mentionError;
    std::vector<QPropertyNotifier> changes;
    NewsRead news{[this] { return found->reload(); }};
    RunningTask showing;
    TaskScope scope;
};
