#include "MessageSticker.h"

#include "ChatMessage.h"

std::optional<MessagePart> sticker(const ChatMessage& message) {
    const auto& parts = message.content.parts;
    const bool shown = message.visible() && message.content.contentType == u"text" && parts.size() == 1 &&
                       parts.front().type == u"image" && parts.front().stickerId;
    return shown ? std::optional(parts.front()) : std::nullopt;
}
