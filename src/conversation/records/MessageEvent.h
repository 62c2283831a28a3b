#pragma once

#include "ChatEvent.h"
#include "ChatMessage.h"

/// The message that a realtime event is about; none when it tells of something else or can't be read.
std::optional<ChatMessage> messageIn(const ChatEvent& event);

/// A new message other than a nudge.
bool bringsOrdinaryMessage(const ChatEvent& event);
