#include "OutgoingElements.h"

#include "CardElements.h"
#include "LinkCard.h"
#include "MediaDetails.h"
#include "MediaSize.h"
#include "MessageElements.h"
#include "MessagePart.h"
#include "Outgoing.h"
#include "PhotoElements.h"
#include "PictureReader.h"
#include "SharedPart.h"
#include "Translated.h"

#include <QFileInfo>

namespace {

/// Only reads the first bytes of the picture.
QSizeF sizeOf(const Attachment& picture) {
    const auto size = PictureReader(picture.url.toLocalFile()).size();
    return fit(size.isEmpty() ? QSize(4, 3) : size, maximumMediaSize);
}

QVariantMap photos(const std::vector<Attachment>& files) {
    std::vector<ShownPhoto> photos;
    for (const auto& file : files)
        photos.push_back({.name = file.name(), .file = file.url.toLocalFile(), .size = sizeOf(file)});
    return photosElement(photos, 0);
}

QVariantMap plainFile(const Attachment& attachment) {
    MessagePart part;
    part.filename = attachment.name();
    part.fileSize = QFileInfo(attachment.url.toLocalFile()).size();
    return {{"kind", "pendingFile"}, {"name", part.label()}, {"details", mediaDetails(part)}};
}

QVariantList filesOf(const Draft& draft) {
    if (draft.files.empty())
        return {};
    if (std::ranges::all_of(draft.files, &Attachment::isImage))
        return {photos(draft.files)};
    if (draft.files.front().isVideo())
        return {QVariantMap{{"kind", "pendingVideo"},
                            {"name", draft.files.front().name()},
                            {"file", draft.files.front().url.toLocalFile()}}};
    QVariantList rows;
    for (const auto& file : draft.files)
        rows.append(plainFile(file));
    return rows;
}

} // namespace

QVariantList outgoingElements(const Outgoing& send, const QString& sticker) {
    QVariantList elements;
    if (send.draft.parentId)
        elements.append(QVariantMap{{"kind", "quote"}, {"messageId", *send.draft.parentId}});
    if (send.quotedPost)
        elements.append(
            QVariantMap{{"kind", "note"}, {"iconName", "doc.text"}, {"text", translated("Post")}});
    if (!sticker.isEmpty())
        elements.append(QVariantMap{{"kind", "pendingSticker"}, {"url", sticker}});
    else if (send.stickerId)
        elements.append(
            QVariantMap{{"kind", "note"}, {"iconName", "square.on.circle"}, {"text", translated("Sticker")}});
    const auto shared = cards(send.copy);
    const auto text = caption(shared, send.draft.text);
    const auto& preview = send.draft.linkPreview;
    const auto link =
        shared.empty() ? ChatLink::of(text, {.selection = preview ? &*preview : nullptr}) : std::nullopt;
    if (!text.trimmed().isEmpty() && !(link && link->standalone))
        elements.append(plainBubble(text));
    if (link)
        elements.append(linkElement(*link));
    return elements + cardElements(shared) + filesOf(send.draft);
}
