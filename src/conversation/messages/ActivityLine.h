#pragma once

#include <QString>

class Conversation;
struct ChatMessage;

/// Returns the text for an event in the chat, such as a new member, or for a recalled message.
QString activityLine(const ChatMessage& message, const Conversation& conversation);
