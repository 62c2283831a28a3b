#pragma once

#include "Inbox.h"

/// What new rows of the inbox mean for the notifications of their chats.
struct ChatAlertChanges {
    /// Who reads them, and the chat that they look at; empty for none.
    struct Reader {
        QString account;
        QString viewing;
    };

    ChatAlertChanges(const QList<Chat>& rows, const Inbox::Loaded& change, const Reader& reader);

    /// Whether the last message of a chat is worth a notification. `previous` is the row that was known
    /// before.
    static bool deserves(const Chat& chat, const Chat* previous, const Reader& reader);

    /// The chats whose notifications say nothing true any longer.
    QStringList clear;
    QList<Chat> announce;
};
