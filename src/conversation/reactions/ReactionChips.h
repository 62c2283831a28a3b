#pragma once

#include <QVariantList>

class Conversation;
struct ChatMessage;

/// The reactions to a message, for `ReactionBadge` and `ReactionDetails`, or for a `ReactionBar`, which has
/// less room for names.
enum class ReactionView { details, bar };
QVariantList reactionChips(const ChatMessage& message, const Conversation& room, ReactionView view);
