#include "PostQuote.h"

#include "ChatMessage.h"

#include <algorithm>

std::optional<QUuid> quotedPost(const ChatMessage& message) {
    if (!message.visible() || message.recalled() || !message.metadata || !message.metadata->quote ||
        message.metadata->quote->kind != u"post")
        return std::nullopt;
    const auto standsForPost = [](const MessagePart& part) {
        return part.type == u"text" && part.quote == true;
    };
    if (!std::ranges::any_of(message.content.parts, standsForPost))
        return std::nullopt;
    return message.metadata->quote->id;
}
