#pragma once

#include "World.h"

namespace service {

/// Messages of one chat, put together for the "chat_history" of a message in another.
QJsonObject forwardedHistory(const World& world, const Chat& chat,
                             const std::vector<const Message*>& messages);

} // namespace service
