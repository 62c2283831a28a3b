#pragma once

#include <QVariantList>

class Conversation;
struct ChatMessage;

/// The reactions to a message, for a `ReactionBadge` or a `ReactionBar`.
QVariantList reactionChips(const ChatMessage& message, const Conversation& conversation);
