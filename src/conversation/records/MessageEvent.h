#pragma once

#include "ChatEvent.h"
#include "ChatMessage.h"

/// Returns the message in a realtime event, or nothing if there is no valid one.
std::optional<ChatMessage> messageIn(const ChatEvent& event);

/// Returns whether the event announces a new message other than a nudge.
bool announcesMessage(const ChatEvent& event);
