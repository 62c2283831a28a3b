#pragma once

#include "Chat.h"

/// What the user has done with the notification of a new message.
struct ChatAlertAction {
    QString account;
    QString room;
    QString message;
    /// What was typed into it; none when it was opened or marked as read.
    std::optional<QString> reply;
    /// The row of the chat as the notification came.
    Chat snapshot;
};
