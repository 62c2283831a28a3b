#pragma once

#include "ApprovalRow.h"
#include "Chat.h"
#include "Observed.h"
#include "Session.h"

#include <QVariant>

class ChatReadState;
class Inbox;

/// The filter of the inbox, and the rows that match it. Some filters load rows of their own.
class InboxFocus : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
public:
    /// In the order of the menu.
    enum class Filter { all, unread, direct, groups, mentions, unsent, approvals };
    Q_ENUM(Filter)

    /// The `title` and `icon` of each filter.
    Q_PROPERTY(QVariantList filters READ filters CONSTANT)
    DERIVED(Filter, filter)
    /// Shown if the filter finds no rows.
    DERIVED(QString, emptyTitle)
    /// The filter only needs rows that the inbox loads anyway.
    DERIVED(bool, usesInboxPages)

    /// Incremented when `reload` has to be called.
    OBSERVED(int, revision)
    /// More rows for this filter are being loaded.
    DERIVED(bool, loading)
    /// The error message of the last reload, or empty.
    DERIVED(QString, error)
    /// There are more rows to load for this filter.
    DERIVED(bool, more)
    /// The pending approvals of agents. Their filter shows no chats.
    ROWS(ApprovalRowList, approvals)
    /// Chats that the view keeps showing although they no longer match the filter, such as the open one.
    OBSERVED(QStringList, keptChats)

public:
    /// The ids of the chats as the view shows them. It doesn't sort them while the mouse is moving.
    QStringList shownOrder;

    explicit InboxFocus(Session session);

    static QVariantList filters();
    Q_INVOKABLE void choose(Filter filter);

    /// Bindings are updated when the rows change.
    QList<Chat> rows() const;
    /// Whether older pages of the inbox may contain more matching rows.
    bool hasOlderRows() const;
    /// Opens the chat that is shown `offset` rows after the open one.
    void step(int offset) const;

    /// Loads the filter's own rows. The view calls this once, and again whenever `revision` changes. Before
    /// that, it cancels the previous call or waits until it has finished. Never throws: see `error`.
    Task<> reload();
    void nextPage();

private:
    QList<Chat> selection() const;
    QList<Chat> unread() const;
    QList<Chat> withKeptChats(QList<Chat> rows) const;
    Task<> loadRows(int begun);
    void showApprovals();
    Task<> loadPages();
    void readConfirmed(const QString& chat, const QString& message);
    void changed() { revision = revision + 1; }
    /// The rows may have changed. A running reload is finished first: with frequent events, it would never
    /// end otherwise.
    void requestUpdate();

    Inbox& inbox;
    ChatReadState& reading;
    /// The rows that this filter has loaded.
    QProperty<QList<Chat>> matches;
    /// The pending approvals as last loaded. Some of them may have been answered since.
    std::vector<ApprovalRecord> pendingApprovals;
    int pages = 1;
    int loadedPages = 0;
    bool reloading = false;
    /// The rows may have changed during the reload, so another one has to follow.
    bool due = false;
};

using InboxFilter = InboxFocus::Filter;
