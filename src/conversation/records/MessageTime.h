#pragma once

#include "Today.h"

#include <QLocale>
#include <optional>

struct ChatMessage;

/// Decides whether a message shows its time and its sender, and formats the times of messages and chats.
struct MessageTime {
    /// `previous` is the message shown just before, if any.
    MessageTime(const ChatMessage& message, const ChatMessage* previous, bool startsUnread);
    bool operator==(const MessageTime&) const = default;

    std::optional<QDateTime> date;
    /// The time is shown above the row.
    bool showTime = false;
    /// The message follows others of the same sender, so it shows no name or avatar.
    bool grouped = false;

    static QString inboxLabel(const QDateTime& date, const QDateTime& now = today(),
                              const QTimeZone& zone = localZone(), const QLocale& locale = {});
    static QString label(const QDateTime& date, const QDateTime& now = today(),
                         const QTimeZone& zone = localZone(), const QLocale& locale = {});
};
