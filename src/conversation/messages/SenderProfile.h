#pragma once

#include "Person.h"

struct ChatMessage;

/// Returns the person to show as the sender of a message. Agents without an account of their own have no id.
std::optional<Person> senderProfile(const ChatMessage& message);
