#include "MessageRules.h"

#include "ArtifactLink.h"
#include "ChatMessage.h"
#include "LocationShare.h"
#include "MessageSticker.h"
#include "SharedPart.h"

#include <algorithm>

namespace {

bool canForward(const MessagePart& attachment) {
    return attachment.type != u"voice" && attachment.type != u"audio" &&
           attachment.type != u"audio_content" && attachment.mediaURL();
}

} // namespace

bool selectable(const ChatMessage& message) {
    static constexpr std::array kinds = {u"activity", u"tickle", u"agent_ask", u"agent_ask_answer"};
    const auto kind = message.content.contentType.value_or(QString());
    return message.visible() && message.supported() && !message.content.decision &&
           !message.approvalNotice() &&
           std::ranges::none_of(kinds, [&](const char16_t* other) { return kind == other; });
}

bool canForward(const ChatMessage& message) {
    if (!selectable(message) || locationShare(message) || !artifacts(message).empty())
        return false;
    // Expired attachments aren't forwarded, so they don't matter here.
    auto attachments = message.content.attachments();
    std::erase_if(attachments, [](const MessagePart& attachment) { return attachment.expired(); });
    if (!attachments.empty())
        return std::ranges::all_of(attachments, [](const MessagePart& part) { return canForward(part); });
    return !cards(message.content.sharedParts).empty() || !message.content.displayText().trimmed().isEmpty();
}

bool canSaveLocally(const ChatMessage& message) {
    return selectable(message) && !sticker(message) && !locationShare(message);
}

bool canAskVyn(const ChatMessage& message) {
    if (!selectable(message) || message.recalled() || sticker(message) ||
        (message.metadata && message.metadata->artifactAction) || !artifacts(message).empty() ||
        !cards(message.content.sharedParts).empty())
        return false;
    const auto attachments = message.content.attachments();
    const auto isReadable = [](const MessagePart& part) {
        return (part.type == u"file" || part.type == u"image" || part.type == u"image_content") &&
               part.mediaURL();
    };
    return (!attachments.empty() || !bubbleText(message).isEmpty()) &&
           std::ranges::all_of(attachments, isReadable);
}

bool matchesAskSelection(const ChatMessage& selected, const ChatMessage& now) {
    const auto isSameFile = [](const MessagePart& one, const MessagePart& other) {
        return one.type == other.type && one.mediaKey() == other.mediaKey() &&
               one.filename == other.filename && one.fileSize == other.fileSize &&
               one.mimeType == other.mimeType;
    };
    return selected.messageId == now.messageId && selected.conversationId == now.conversationId &&
           canAskVyn(selected) && canAskVyn(now) && selected.author.user.id == now.author.user.id &&
           bubbleText(selected) == bubbleText(now) &&
           std::ranges::equal(selected.content.attachments(), now.content.attachments(), isSameFile);
}
