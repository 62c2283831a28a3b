#include "AttachmentEntries.h"

#include "AttachmentActions.h"
#include "ChatDownloads.h"
#include "Desktop.h"
#include "Frontmost.h"
#include "MediaCache.h"
#include "Translated.h"

#include <QQuickItem>

std::vector<MenuEntry> fileEntries(Conversation& conversation, const MessagePart& file) {
    const auto& cache = conversation.get<MediaCache>();
    const auto source = cache.source(file);
    if (!source)
        return {};
    auto& actions = conversation.get<AttachmentActions>();
    const bool isFree = !conversation.get<ChatDownloads>().active(file.mediaKey());
    const auto entry = [&](const QString& title, const QString& icon,
                           void (AttachmentActions::*work)(const MessagePart&)) {
        return MenuEntry{.title = title, .icon = icon, .enabled = isFree, .work = [&actions, file, work] {
                             (actions.*work)(file);
                         }};
    };

    std::vector list{entry(translated("Save As…"), "vyn-symbol-download", &AttachmentActions::save)};
    if (!source->isLocalFile())
        list.push_back({.title = translated("Open original"), .work = [source] { openAddress(*source); }});
    if (file.stickerId)
        return list;
    list.push_back({.kind = MenuEntry::Kind::line});
    list.push_back(entry(translated("Preview"), "eye", &AttachmentActions::preview));
    list.push_back(entry(translated("Copy File"), "vyn-symbol-copy", &AttachmentActions::copy));
    list.push_back(entry(cache.savedFile(file).isEmpty() ? translated("Download and Show in Folder")
                                                         : translated("Show in Folder"),
                         "folder", &AttachmentActions::reveal));
    return list;
}

bool AttachmentEntries::find(QQuickItem* view, const QPointF& place) {
    const auto* const shown = frontmost(*view, place, [](const QQuickItem& item) {
        return !item.property("media").value<ChatMediaItem>().isMissing();
    });
    media = shown ? shown->property("media").value<ChatMediaItem>() : ChatMediaItem();
    return shown;
}

std::vector<MenuEntry> AttachmentEntries::now() const {
    return fileEntries(*conversation.value(), media.value().part);
}

#include "moc_AttachmentEntries.cpp"
