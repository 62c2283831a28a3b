#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "InboxFocus.h"
#include "Observed.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "SharedPromise.h"
#include "TypingChats.h"

#include <QPointer>

/// A row of the list of chats.
struct InboxRow {
    Chat chat;
    /// The first row after the pinned ones.
    bool followsPinned = false;

    QString id() const { return chat.conversationId; }
    bool operator==(const InboxRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(InboxRow, (), (chat, followsPinned))

/// The list of chats in the sidebar.
class ChatInboxViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<InboxRow, &InboxRow::id>;

    OBSERVED(ChatStore*, chats)
    /// The mouse is over the list. While it is there, chats that have been read stay in a filtered list.
    OBSERVED(bool, hovered)
    /// The row under the mouse, or -1.
    OBSERVED(int, hoveredRow)
    /// The first row is out of view.
    OBSERVED(bool, scrolled)
    ROWS(Rows, rows)
    /// The results of a search are shown instead of the chats.
    DERIVED(bool, searching)

    /// The approvals are shown instead of the chats.
    DERIVED(bool, showsApprovals)

    /// The row of the open chat, or -1 if it isn't in the list.
    DERIVED(int, openRow)
    /// There is nothing to show yet.
    DERIVED(bool, starting)
    /// Shown if there are no rows.
    DERIVED(QString, emptyTitle)
    /// The title of the button that loads further rows, or empty.
    DERIVED(QString, pageTitle)
    DERIVED(bool, loadingPage)
    /// A chat was hidden, and can still be restored.
    DERIVED(bool, canUndoHiding)

public:
    ChatInboxViewModel();
    ~ChatInboxViewModel() override;

    TypingChats typing;

    Q_INVOKABLE void open(const Chat& chat);
    Q_INVOKABLE void openWindow(const Chat& chat);
    Q_INVOKABLE void openAt(int row);
    Q_INVOKABLE void drop(const Chat& chat, const QList<QUrl>& files);
    /// Opens the chat on which something was dropped. Returns null if the chat can't receive it.
    Conversation* openForDrop(const Chat& chat);
    Q_INVOKABLE void loadPage();
    Q_INVOKABLE void undoHiding();
    /// Leaves the hidden chat hidden.
    Q_INVOKABLE void endUndo();

    /// The subject of the profile card for a row.
    Q_INVOKABLE ProfileSubject profile(const Chat& chat) const { return ProfileSubject::of(chat); }

    // Actions in the menu of a row
    Q_INVOKABLE void markRead(const Chat& chat);
    Q_INVOKABLE void markUnread(const Chat& chat);
    Q_INVOKABLE void hide(const Chat& chat);
    Q_INVOKABLE void pin(const Chat& chat);
    Q_INVOKABLE void mute(const Chat& chat);

Q_SIGNALS:
    void failed(const QString& message);
    /// Also emitted if the previous hidden chat can still be restored.
    void chatHidden();
    /// Emitted when the open chat appears in the list.
    void openChatAppeared();

private:
    enum class Order { newestFirst, steadyForMouse };
    void update(Order order = Order::steadyForMouse);
    QStringList chatsToKeep() const;
    void keepPlaces(QList<Chat>& list);
    bool isRearranged(const QList<Chat>& list) const;
    void keepAllPlaces(QList<Chat>& list) const;
    void keepHoveredPlace(QList<Chat>& list) const;
    /// Returns the row of each chat by its id.
    QHash<QString, int> places() const;
    std::vector<InboxRow> rowsFor(const QList<Chat>& list) const;
    bool isEmpty() const;
    void follow();
    void reload();

    DeferredObserver sources{[this] { update(); }};
    DeferredObserver mouse{[this] { update(); }};
    /// The ids of the rows.
    QProperty<QStringList> shown;
    InboxFocus::Filter shownFilter{};
    ObservedValue<int> revision;
    ObservedValue<QString> hiddenLast;
    /// The store may be deleted before the view.
    QPointer<ChatStore> followed;
    QMetaObject::Connection events;
    KeyedTask<int> reloading;
    KeyedTask<QString> undoing;
    /// Runs while chats keep their places because the mouse is moving.
    KeyedTask<bool> waiting;
    TaskScope scope;
};
