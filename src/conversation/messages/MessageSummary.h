#pragma once

#include "ChatMessage.h"

/// A message in short, for lists that lead to it: see `MessageJumpRow`.
struct MessageSummary {
    QString messageId;
    QString name;
    QString time;
    QString preview;
    bool operator==(const MessageSummary&) const = default;

    static MessageSummary of(const ChatMessage& message);
};
BOOST_DESCRIBE_STRUCT(MessageSummary, (), (messageId, name, time, preview))

/// The beginning of a message's preview without marks of style, for narrow lists.
QString plainLine(const QString& preview);
