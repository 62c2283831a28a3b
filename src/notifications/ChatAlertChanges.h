#pragma once

#include "Inbox.h"

/// Decides which notifications to show and to remove after the inbox has been loaded.
struct ChatAlertChanges {
    /// The id of the user's account, and the id of the chat that they are looking at, or empty.
    struct Reader {
        QString account;
        QString viewing;
    };

    ChatAlertChanges(const QList<Chat>& rows, const Inbox::Loaded& change, const Reader& reader);

    /// Whether the last message of a chat is worth a notification. `previous` is the row that was known
    /// before.
    static bool needsAlert(const Chat& chat, const Chat* previous, const Reader& reader);

    /// The ids of the chats whose notifications are outdated.
    QStringList clear;
    QList<Chat> announce;
};
