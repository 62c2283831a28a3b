#pragma once

#include <QUuid>
#include <optional>

struct ChatMessage;

/// The post that a message quotes.
std::optional<QUuid> quotedPost(const ChatMessage& message);
