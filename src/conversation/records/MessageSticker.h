#pragma once

#include <optional>

struct ChatMessage;
struct MessagePart;

/// The sticker that a message consists of.
std::optional<MessagePart> sticker(const ChatMessage& message);
