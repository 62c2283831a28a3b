#include "ArtifactLink.h"
#include "AttachmentEntries.h"
#include "MediaElements.h"
#include "PhotoElements.h"

namespace {

std::vector<MenuEntry> attachmentEntries(const ShownMessage& shown) {
    const auto attachments = shown.message->content.attachments();
    if (size_t(shown.attachment) >= attachments.size())
        return {};
    auto entries = fileEntries(shown.conversation, attachments[size_t(shown.attachment)]);
    if (!entries.empty())
        entries.insert(entries.begin(), MenuEntry{.kind = MenuEntry::Kind::line});
    return entries;
}

MessageFeature::Parts attachmentParts(const ShownMessage& shown) {
    const auto& message = *shown.message;
    auto elements = mediaElements(message, shown.conversation);
    // The user's own messages are identified by the id of the send, which they had before they were sent.
    arrangePhotos(elements, shown.conversation.session,
                  message.isOwn(shown.conversation.accountID()) ? message.sendID().value_or(message.messageId)
                                                                : message.messageId);
    // Without a text, the first file is above the artifacts.
    const bool leads = !elements.isEmpty() && !message.content.sharedParts && bubbleText(message).isEmpty();
    return {.replacement = leads ? elements.takeFirst().toMap() : QVariantMap(), .below = elements};
}

} // namespace

extern const MessageFeature attachmentFeature{.parts = attachmentParts, .entries = attachmentEntries};
