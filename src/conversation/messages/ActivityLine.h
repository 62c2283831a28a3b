#pragma once

#include <QString>

class Conversation;
struct ChatMessage;

/// The line that tells of an event in the chat, such as somebody who joined, or of a message that was taken
/// back.
QString activityLine(const ChatMessage& message, const Conversation& room);
