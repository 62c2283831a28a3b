#pragma once

#include "World.h"

namespace service {

/// Combines messages of a chat into the "chat_history" of a message in another chat.
QJsonObject forwardedHistory(const World& world, const Chat& chat,
                             const std::vector<const Message*>& messages);

} // namespace service
