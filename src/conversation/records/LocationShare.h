#pragma once

#include <QString>
#include <optional>

struct ChatMessage;

/// The id of the live location that a message shows.
std::optional<QString> locationShare(const ChatMessage& message);
