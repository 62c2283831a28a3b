#include "OutgoingElements.h"

#include "MediaSize.h"
#include "MessageElements.h"
#include "Outgoing.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QImageReader>
#include <QLocale>

namespace {

QString translated(const char* text) {
    return QCoreApplication::translate("OutgoingElements", text);
}

/// Only the first bytes of the picture are read.
QSizeF sizeOf(const Attachment& picture) {
    QImageReader reader(picture.url.toLocalFile());
    const auto size = reader.size();
    const bool turned = reader.transformation() & QImageIOHandler::TransformationRotate90;
    return size.isEmpty() ? fit({4, 3}, mediaRoom) : fit(turned ? size.transposed() : size, mediaRoom);
}

QVariantMap fileElement(const Attachment& attachment) {
    const QFileInfo file(attachment.url.toLocalFile());
    if (attachment.isImage())
        return {{"kind", "photo"},
                {"url", QString()},
                {"file", file.filePath()},
                {"size", sizeOf(attachment)},
                {"name", file.fileName()}};
    const auto kind = file.suffix().isEmpty() ? translated("File") : file.suffix().toUpper();
    const auto size = QLocale().formattedDataSize(file.size(), 1, QLocale::DataSizeSIFormat);
    return {{"kind", "file"},
            {"name", file.fileName()},
            {"details", kind + QStringLiteral(" · ") + size},
            {"iconName", attachment.isVideo() ? "video.fill" : "doc.fill"}};
}

} // namespace

QVariantList outgoingElements(const Outgoing& send) {
    QVariantList elements;
    if (send.draft.parentId)
        elements.append(QVariantMap{{"kind", "quote"}, {"messageId", *send.draft.parentId}});
    if (send.quotedPost)
        elements.append(
            QVariantMap{{"kind", "note"}, {"iconName", "doc.text"}, {"text", translated("Post")}});
    if (send.stickerId)
        elements.append(
            QVariantMap{{"kind", "note"}, {"iconName", "square.on.circle"}, {"text", translated("Sticker")}});
    const auto shared = cards(send.copy.value_or(std::vector<SharedPart>()));
    if (const auto text = caption(shared, send.draft.text); !text.isEmpty())
        elements.append(plainBubble(text));
    for (const auto& card : shared)
        elements.append(plainBubble(card.equivalent()));
    for (const auto& file : send.draft.files)
        elements.append(fileElement(file));
    return elements;
}
