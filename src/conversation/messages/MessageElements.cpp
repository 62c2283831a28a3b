#include "MessageElements.h"

#include "ArtifactLink.h"
#include "ChatMessage.h"
#include "MarkdownParts.h"
#include "MediaDetails.h"
#include "MediaSize.h"
#include "MessageDocuments.h"
#include "StyledText.h"

#include <QCoreApplication>

namespace {

QString translated(const char* text) {
    return QCoreApplication::translate("MessageElements", text);
}

QVariantMap bubble(const QVariantList& parts) {
    return {{"kind", "text"}, {"parts", parts}};
}

QVariantMap bubble(const StyledText& text) {
    return bubble(QVariantList{QVariantMap{{"kind", "text"}, {"text", QVariant::fromValue(text)}}});
}

QVariantMap decisionBubble(const ChatDecision& decision) {
    StyledText text{{{.runs = {{.text = decision.heading()}}, .style = StyledText::Style::headline}}};
    if (decision.question != decision.heading())
        text.paragraphs.push_back({.runs = {{.text = decision.question}}});
    return bubble(text);
}

QString iconOf(const MessagePart& part) {
    if (part.type == u"video")
        return "video.fill";
    if (part.type == u"voice")
        return "mic.fill";
    if (part.type == u"audio" || part.type == u"audio_content")
        return "music.note";
    return "doc.fill";
}

QVariantMap media(const MessagePart& part) {
    const auto url = part.mediaURL();
    if (!url)
        return {
            {"kind", "missing"},
            {"text", part.expired() ? translated("Media expired") : translated("Attachment unavailable")}};
    const auto type = part.type.value_or(QString());
    if (type == u"image" || type == u"image_content")
        return {{"kind", "photo"},
                {"url", url->toString()},
                {"file", QString()},
                {"size", displaySize(part)},
                {"name", part.label()}};
    return {{"kind", "file"},
            {"name", part.label()},
            {"details", mediaDetails(part)},
            {"iconName", iconOf(part)}};
}

QVariantMap textBubble(const QString& text, bool plain, MessageDocuments& documents) {
    return plain ? plainBubble(text) : bubble(markdownParts(documents.documentFor(text), text));
}

} // namespace

QVariantMap plainBubble(const QString& text) {
    return bubble(StyledText::plain(text));
}

QVariantList messageElements(const ChatMessage& message, bool own, MessageDocuments& documents) {
    const bool shown = message.visible() && !message.recalled();
    const auto& decision = message.content.decision;
    const auto shared = shown && !decision ? cards(message.content.sharedParts) : std::vector<SharedCard>();

    QVariantList attachments;
    if (shown)
        for (const auto& part : message.content.attachments())
            attachments.append(media(part));

    QVariantList elements;
    if (decision)
        elements.append(decisionBubble(*decision));
    else if (const auto text = caption(shared, bubbleText(message)); !text.isEmpty())
        elements.append(textBubble(text, own || message.isDecision(), documents));
    else if (shared.empty() && !attachments.isEmpty())
        elements.append(attachments.takeFirst());
    for (const auto& card : shared)
        elements.append(plainBubble(card.equivalent()));
    for (const auto& artifact : artifacts(message))
        elements.append(plainBubble(artifact.title));
    elements += attachments;
    if (elements.isEmpty())
        elements.append(QVariantMap{{"kind", "missing"}, {"text", message.preview()}});
    return elements;
}
