#include "MessageAttachment.h"

#include "ChatDownloads.h"
#include "MediaItems.h"

#include <QPointer>

MessageAttachment::MessageAttachment() {
    conversation.onChange(this, &MessageAttachment::follow);
    media.onChange(this, &MessageAttachment::follow);
    transfer.setBinding([this]() -> ChatTransfer* {
        const auto shown = part();
        return shown ? conversation->get<ChatDownloads>().active(shown->mediaKey()) : nullptr;
    });
    actions.setBinding(
        [this] { return conversation.value() ? &conversation->get<AttachmentActions>() : nullptr; });
}

MessageAttachment::~MessageAttachment() = default;

std::optional<MessagePart> MessageAttachment::part() const {
    return conversation.value() && !media.value().isMissing() ? std::optional(media.value().part)
                                                              : std::nullopt;
}

std::optional<MessagePart> MessageAttachment::newest() const {
    return part() ? std::optional(conversation->get<MediaItems>().newest(media).part) : std::nullopt;
}

void MessageAttachment::follow() {
    const auto shown = part();
    // The player stays open if only the address of the attachment has changed.
    const auto next = shown ? shown->mediaKey() : QString();
    if (std::exchange(key, next) != next)
        stop();
    // If the old file is being dragged, it keeps itself alive.
    dragged =
        shown ? makeSharedDeletedLater<AttachmentFile>(conversation->shared_from_this(), *shown) : nullptr;
    file = dragged.get();
}

void MessageAttachment::preview() {
    if (const auto shown = newest())
        actions->preview(*shown);
}

void MessageAttachment::copy() {
    if (const auto shown = newest())
        actions->copy(*shown);
}

void MessageAttachment::save() {
    if (const auto shown = newest())
        actions->save(*shown);
}

void MessageAttachment::play() {
    const auto shown = newest();
    if (!shown)
        return;
    actions->open(*shown, [row = QPointer(this), played = key](const QString& file) {
        // The row may show another attachment by now.
        if (row && row->key == played)
            row->sound = file;
    });
}

void MessageAttachment::stop() {
    sound = QString();
}

#include "moc_MessageAttachment.cpp"
