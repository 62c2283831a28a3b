#pragma once

#include "ChatMediaItem.h"

#include <QVariantList>

class Conversation;
struct ChatMessage;

/// What shows a message's attachments, as `MessageContent` takes it: photos, videos, files.
QVariantList mediaElements(const ChatMessage& message, Conversation& room);

/// One of a message's attachments by itself.
QVariantMap mediaElement(const MessagePart& part, Conversation& room, const ChatMediaItem::ID& id = {});
