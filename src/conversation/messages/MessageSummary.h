#pragma once

#include "ChatMessage.h"

/// A short form of a message for lists: see `MessageJumpRow`.
struct MessageSummary {
    QString messageId;
    QString name;
    QString time;
    QString preview;
    bool operator==(const MessageSummary&) const = default;

    static MessageSummary of(const ChatMessage& message);
};
BOOST_DESCRIBE_STRUCT(MessageSummary, (), (messageId, name, time, preview))

/// Returns the beginning of a message's preview without formatting, for narrow lists.
QString plainLine(const QString& preview);
