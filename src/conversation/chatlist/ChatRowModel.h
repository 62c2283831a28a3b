#pragma once

#include "ChatInboxViewModel.h"
#include "Observed.h"

/// The content of a row in the list of chats.
class ChatRowModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(ChatInboxViewModel*, inbox)
    OBSERVED(Chat, chat)

    DERIVED(QString, chatId)
    DERIVED(QString, name)
    DERIVED(QString, time)
    /// The chat is open.
    DERIVED(bool, active)
    DERIVED(bool, pinned)
    DERIVED(bool, muted)
    DERIVED(bool, group)
    DERIVED(bool, agent)
    /// The person whose presence is shown, or empty.
    DERIVED(QString, peer)

    /// The draft or the unsent message, if there is one; otherwise, the latest message.
    DERIVED(QString, text)
    DERIVED(bool, draft)
    DERIVED(bool, typing)
    DERIVED(bool, failedSend)
    /// Files can be dropped on the row.
    DERIVED(bool, takesFiles)

    DERIVED(int, unreadCount)
    /// The user has marked the chat as unread on this computer.
    DERIVED(bool, markedUnread)
    DERIVED(bool, unread)

    /// The whole row for screen readers.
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
