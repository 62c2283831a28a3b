#pragma once

#include "Json.h"

/// The removal of a message that the user is asked to confirm.
enum class MessageRemoval { recall, delete_ };
BOOST_DESCRIBE_ENUM(MessageRemoval, recall, delete_)
template <>
inline constexpr auto jsonNames<MessageRemoval> =
    std::to_array<JsonName>({{"recall", "Recall"}, {"delete_", "Delete"}});

/// What a message bubble opens: who read it, who reacted, the emoji picker, the sender's profile.
enum class MessageDetail { readers, reactions, emoji, profile };
