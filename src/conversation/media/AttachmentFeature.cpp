#include "ArtifactLink.h"
#include "AttachmentActions.h"
#include "ChatDownloads.h"
#include "Desktop.h"
#include "MediaCache.h"
#include "MediaElements.h"
#include "MessageFeature.h"
#include "PhotoElements.h"
#include "Translated.h"

namespace {

/// None when the file can't be had any more.
std::vector<MenuEntry> fileEntries(Conversation& room, const MessagePart& file) {
    const auto& cache = room.get<MediaCache>();
    const auto source = cache.source(file);
    if (!source)
        return {};
    auto& actions = room.get<AttachmentActions>();
    const bool isFree = !room.get<ChatDownloads>().active(file.mediaKey());
    const auto entry = [&](const QString& title, const QString& icon,
                           void (AttachmentActions::*work)(const MessagePart&)) {
        return MenuEntry{.title = title, .icon = icon, .enabled = isFree, .work = [&actions, file, work] {
                             (actions.*work)(file);
                         }};
    };
    const MenuEntry line{.kind = MenuEntry::Kind::line};

    std::vector list{line, entry(translated("Save As…"), "vyn-symbol-download", &AttachmentActions::save)};
    if (!source->isLocalFile())
        list.push_back({.title = translated("Open original"), .work = [source] { openAddress(*source); }});
    if (file.stickerId)
        return list;
    list.push_back(line);
    list.push_back(entry(translated("Preview"), "eye", &AttachmentActions::preview));
    list.push_back(entry(translated("Copy File"), "vyn-symbol-copy", &AttachmentActions::copy));
    list.push_back(entry(cache.savedFile(file).isEmpty() ? translated("Download and Show in Folder")
                                                         : translated("Show in Folder"),
                         "folder", &AttachmentActions::reveal));
    return list;
}

std::vector<MenuEntry> attachmentEntries(const ShownMessage& shown) {
    const auto attachments = shown.message->content.attachments();
    return size_t(shown.attachment) < attachments.size()
               ? fileEntries(shown.room, attachments[size_t(shown.attachment)])
               : std::vector<MenuEntry>();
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
