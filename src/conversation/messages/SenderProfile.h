#pragma once

#include "Person.h"

struct ChatMessage;

/// Who is shown as the sender of a message. An agent that has no account of its own has no id.
std::optional<Person> senderProfile(const ChatMessage& message);
