#pragma once

#include "Answer.h"
#include "ChatStore.h"
#include "Follower.h"
#include "InboxFocus.h"
#include "Observed.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "TypingChats.h"

#include <QPointer>

/// One row of the inbox.
struct InboxRow {
    Chat chat;
    /// The first after the pinned ones.
    bool followsPinned = false;

    QString id() const { return chat.conversationId; }
    bool operator==(const InboxRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(InboxRow, (), (chat, followsPinned))

/// The list of chats while it is shown.
class ChatInboxViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<InboxRow, &InboxRow::id>;

    OBSERVED(ChatStore*, chats)
    /// The mouse is over the rows: what has been read leaves a filter once it has gone.
    OBSERVED(bool, hovered)
    ROWS(Rows, rows)
    /// What a search finds stands in the place of the rows.
    DERIVED(bool, searching)

    /// They stand in the place of the chats.
    DERIVED(bool, showsApprovals)

    /// The place of the open chat; -1 when it is not among the rows.
    DERIVED(int, openRow)
    /// There is nothing to show yet.
    DERIVED(bool, starting)
    /// Stands in the place of rows when there are none.
    DERIVED(QString, emptyTitle)
    /// The button that loads further rows; empty for none.
    DERIVED(QString, pageTitle)
    DERIVED(bool, loadingPage)
    /// A chat was hidden, which can still be undone.
    DERIVED(bool, canUndoHiding)

public:
    ChatInboxViewModel();
    ~ChatInboxViewModel() override;

    TypingChats typing;

    Q_INVOKABLE void open(const Chat& chat);
    Q_INVOKABLE void openWindow(const Chat& chat);
    Q_INVOKABLE void openAt(int row);
    Q_INVOKABLE void drop(const Chat& chat, const QList<QUrl>& files);
    /// Opens the chat that something was dropped on; null when that can't go there.
    Conversation* openForDrop(const Chat& chat);
    Q_INVOKABLE void step(int offset);
    Q_INVOKABLE void loadPage();
    Q_INVOKABLE void undoHiding();
    /// The hidden chat stays hidden.
    Q_INVOKABLE void endUndo();

    /// Whom the card of a row is about.
    Q_INVOKABLE ProfileSubject profile(const Chat& chat) const { return ProfileSubject::of(chat); }

    // What the menu of a row offers
    Q_INVOKABLE void markRead(const Chat& chat);
    Q_INVOKABLE void markUnread(const Chat& chat);
    Q_INVOKABLE void hide(const Chat& chat);
    Q_INVOKABLE void pin(const Chat& chat);
    Q_INVOKABLE void mute(const Chat& chat);

Q_SIGNALS:
    void failed(const QString& message);
    /// Also when the last one can still be undone.
    void chatHidden();
    /// The open chat was not among the rows until now.
    void openChatCame();

private:
    void update();
    QStringList staying() const;
    std::vector<InboxRow> shownRows() const;
    bool isEmpty() const;
    void follow();
    void reload();

    Follower sources{[this] { update(); }};
    /// The ids of the rows.
    QProperty<QStringList> shown;
    InboxFocus::Filter shownFilter{};
    ObservedValue<int> revision;
    ObservedValue<QString> hiddenLast;
    /// The chats may go before the view that showed them.
    QPointer<ChatStore> followed;
    std::vector<QPropertyNotifier> changes;
    QMetaObject::Connection events;
    KeyedTask<int> reloading;
    KeyedTask<QString> undoing;
    TaskScope scope;
};
