#pragma once

#include "ChatMediaItem.h"

#include <QVariantList>

class Conversation;
struct ChatMessage;

/// Returns the elements for a message's attachments, for `MessageContent`.
QVariantList mediaElements(const ChatMessage& message, Conversation& conversation);

/// Returns the element for a single attachment.
QVariantMap mediaElement(const MessagePart& part, Conversation& conversation,
                         const ChatMediaItem::ID& id = {});
