#pragma once

#include "Observed.h"
#include "Session.h"

#include <QSet>

/// The chats that the user has marked as unread on this computer. The marks are suspended while all chats are
/// being marked as read.
class UnreadMarks {
public:
    explicit UnreadMarks(Session session);

    bool contains(const QString& chat) const { return marked.value().contains(chat); }
    const QSet<QString>& all() const { return marked.value(); }
    void mark(const QString& chat, bool unread);

    /// Until `finishReadAll`, all chats count as read, except for those that are marked in the meantime.
    void beginReadAll();
    void finishReadAll(bool success);
    bool clearingUnread() const { return suspended.value().has_value(); }

private:
    void save() const;

    const Session session;
    const QString key;
    QProperty<QSet<QString>> marked;
    /// The marks from before, while all chats are being marked as read.
    QProperty<std::optional<QSet<QString>>> suspended;
};
