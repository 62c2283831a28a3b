#pragma once

#include "Chat.h"

/// What the user has done with the notification of a message: reply to it, or mark it as read.
struct ChatAlertAction {
    QString account;
    QString conversation;
    QString message;
    /// The reply; absent if the message was only marked as read.
    std::optional<QString> reply;
    /// The chat at the time when the notification was shown.
    Chat snapshot;
};
