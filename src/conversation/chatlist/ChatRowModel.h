#pragma once

#include "ChatInboxViewModel.h"
#include "Observed.h"

/// What one row of the inbox says.
class ChatRowModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(ChatInboxViewModel*, inbox)
    OBSERVED(Chat, chat)

    DERIVED(QString, name)
    DERIVED(QString, time)
    /// The open chat.
    DERIVED(bool, active)
    DERIVED(bool, pinned)
    DERIVED(bool, muted)
    DERIVED(bool, group)
    DERIVED(bool, agent)
    /// The person whose presence is shown; empty for none.
    DERIVED(QString, peer)

    /// The draft or the unsent message, where there is one, or else what was said last.
    DERIVED(QString, text)
    DERIVED(bool, draft)
    DERIVED(bool, typing)
    DERIVED(bool, failedSend)
    /// Files can be dropped on it.
    DERIVED(bool, takesFiles)

    DERIVED(int, unreadCount)
    /// By the user, on this computer.
    DERIVED(bool, markedUnread)
    DERIVED(bool, unread)

    /// All of it, for a screen reader.
    DERIVED(QString, summary)

public:
    ChatRowModel();

private:
    const QString& id() const { return chat.value().conversationId; }
    ChatStore* store() const { return inbox.value() ? inbox->chats.value() : nullptr; }
    std::optional<QString> draftText() const;
    QString timeText() const;
    QString summaryText() const;

    ObservedValue<std::optional<QString>> written;
};
