#pragma once

#include "Today.h"

#include <QLocale>
#include <optional>

struct ChatMessage;

/// How a row of the transcript is framed in time, and the short texts for times of messages and chats.
struct MessageTime {
    /// `previous` is the message shown just before, if any.
    MessageTime(const ChatMessage& message, const ChatMessage* previous, bool startsUnread);
    bool operator==(const MessageTime&) const = default;

    std::optional<QDateTime> date;
    /// A time stands above the row.
    bool showTime = false;
    /// The row goes on with its predecessor's sender: no new name or avatar.
    bool grouped = false;

    static QString inboxLabel(const QDateTime& date, const QDateTime& now = today(),
                              const QTimeZone& zone = localZone(), const QLocale& locale = {});
    static QString label(const QDateTime& date, const QDateTime& now = today(),
                         const QTimeZone& zone = localZone(), const QLocale& locale = {});
};
