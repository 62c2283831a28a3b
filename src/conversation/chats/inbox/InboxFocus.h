#pragma once

#include "ApprovalRow.h"
#include "Chat.h"
#include "Observed.h"
#include "Session.h"

#include <QVariant>

class ChatReading;
class Inbox;

/// What the inbox shows: the chosen filter, and the rows that it needs beyond those that the store has
/// loaded.
class InboxFocus : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
public:
    /// In the order of their menu.
    enum class Filter { all, unread, direct, groups, mentions, unsent, approvals };
    Q_ENUM(Filter)

    /// How the filters are called, each with `title` and `icon`.
    Q_PROPERTY(QVariantList filters READ filters CONSTANT)
    DERIVED(Filter, filter)
    /// Instead of rows, where the filter finds none.
    DERIVED(QString, emptyTitle)
    /// It shows nothing but rows of the store.
    DERIVED(bool, usesInboxPages)

    /// Counts the reasons to `reload`.
    OBSERVED(int, revision)
    /// More of the filter's own rows are being loaded.
    DERIVED(bool, loading)
    /// Why they could not be; empty for no reason.
    DERIVED(QString, error)
    /// The service has more of them.
    DERIVED(bool, more)
    /// What agents wait for: that filter shows no chats.
    ROWS(ApprovalRowList, approvals)
    /// Chats that whoever shows the rows keeps among them, although the filter no longer finds them.
    OBSERVED(QStringList, staying)

public:
    explicit InboxFocus(Session session);

    static QVariantList filters();
    Q_INVOKABLE void choose(Filter filter);

    /// In a binding the result follows what it is made of.
    QList<Chat> rows() const;
    /// Older rows of the store may belong to them.
    bool hasOlderRows() const;
    /// Opens the chat that stands so many rows after the open one.
    void step(int offset) const;

    /// Loads the filter's own rows. Whoever shows the inbox does so once, and again at each new `revision`. A
    /// reload for another filter is cancelled first. It never fails: see `error`.
    Task<> reload();
    void nextPage();

private:
    QList<Chat> selection() const;
    QList<Chat> unread() const;
    QList<Chat> withStaying(QList<Chat> rows) const;
    Task<> loadPages();
    void readConfirmed(const QString& chat, const QString& message);
    void changed() { revision = revision + 1; }
    /// Rows may be others now. What is being loaded is finished first: where news come all the time, it would
    /// never be.
    void hear();

    Inbox& inbox;
    ChatReading& reading;
    /// What the filter has loaded.
    QProperty<QList<Chat>> matches;
    int pages = 1;
    int loadedPages = 0;
    bool reloading = false;
    /// There was news meanwhile.
    bool due = false;
};

using InboxFilter = InboxFocus::Filter;
