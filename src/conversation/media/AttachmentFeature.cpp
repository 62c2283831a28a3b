#include "ArtifactLink.h"
#include "AttachmentEntries.h"
#include "MediaElements.h"
#include "PhotoElements.h"

namespace {

std::vector<MenuEntry> attachmentEntries(const ShownMessage& shown) {
    const auto attachments = shown.message->content.attachments();
    if (size_t(shown.attachment) >= attachments.size())
        return {};
    auto entries = fileEntries(shown.room, attachments[size_t(shown.attachment)]);
    if (!entries.empty())
        entries.insert(entries.begin(), MenuEntry{.kind = MenuEntry::Kind::line});
    return entries;
}

MessageFeature::Parts attachmentParts(const ShownMessage& shown) {
    const auto& message = *shown.message;
    auto elements = mediaElements(message, shown.room);
    // A message of the user's own keeps the name that it had as a send.
    arrangePhotos(elements, shown.room.session,
                  message.isOwn(shown.room.accountID()) ? message.sendID().value_or(message.messageId)
                                                        : message.messageId);
    // Where there are no words, a file stands first, and artifacts below it.
    const bool leads = !elements.isEmpty() && !message.content.sharedParts && bubbleText(message).isEmpty();
    return {.instead = leads ? elements.takeFirst().toMap() : QVariantMap(), .below = elements};
}

} // namespace

extern const MessageFeature attachmentFeature{.parts = attachmentParts, .entries = attachmentEntries};
