#include "LocationShare.h"

#include "ChatMessage.h"

std::optional<QString> locationShare(const ChatMessage& message) {
    if (!message.visible() || message.recalled() || message.author.role != u"user" || !message.metadata ||
        !message.metadata->liveLocation || message.metadata->liveLocation->shareId.isEmpty())
        return std::nullopt;
    return message.metadata->liveLocation->shareId;
}
