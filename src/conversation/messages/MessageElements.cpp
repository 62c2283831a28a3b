#include "MessageElements.h"

#include "ArtifactLink.h"
#include "ChatMessage.h"
#include "HistoryPreview.h"
#include "MarkdownParts.h"
#include "MediaDetails.h"
#include "MediaSize.h"
#include "MessageDocuments.h"
#include "PhotoElements.h"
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
    const auto paragraph = [](const QString& text) {
        return StyledText::Paragraph{.runs = {{.text = ChatDecision::visible(text)}}};
    };
    StyledText text{{paragraph(decision.heading())}};
    text.paragraphs.front().style = StyledText::Style::headline;
    if (decision.question != decision.heading())
        text.paragraphs.push_back(paragraph(decision.question));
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

bool isPhoto(const MessagePart& part) {
    return (part.type == u"image" || part.type == u"image_content") && part.mediaURL();
}

QVariantMap file(const MessagePart& part) {
    if (!part.mediaURL())
        return {
            {"kind", "missing"},
            {"text", part.expired() ? translated("Media expired") : translated("Attachment unavailable")}};
    return {{"kind", "file"},
            {"name", part.label()},
            {"details", mediaDetails(part)},
            {"iconName", iconOf(part)}};
}

QVariantMap textBubble(const QString& text, bool plain, MessageDocuments& documents) {
    return plain ? plainBubble(text) : bubble(markdownParts(documents.documentFor(text), text));
}

} // namespace

QVariantList attachmentElements(const std::vector<MessagePart>& attachments) {
    QVariantList elements;
    // Those that follow each other are one element.
    std::vector<ShownPhoto> photos;
    for (int index = 0; index < int(attachments.size()); ++index) {
        const auto& part = attachments[size_t(index)];
        if (!isPhoto(part)) {
            elements.append(file(part));
            continue;
        }
        photos.push_back(
            {.name = part.label(), .url = part.mediaURL()->toString(), .size = displaySize(part)});
        if (index + 1 == int(attachments.size()) || !isPhoto(attachments[size_t(index) + 1])) {
            elements.append(photosElement(photos, index + 1 - int(photos.size())));
            photos.clear();
        }
    }
    return elements;
}

QVariantMap historyElement(const ForwardedHistory& history) {
    const auto lines = previewLines(history);
    return {{"kind", "history"},
            {"title", displayTitle(history)},
            {"first", lines.value(0)},
            {"second", lines.value(1)},
            {"history", QVariant::fromValue(history)}};
}

QVariantMap plainBubble(const QString& text) {
    return bubble(StyledText::plain(text));
}

QVariantList messageElements(const ChatMessage& message, bool own, MessageDocuments& documents) {
    const bool shown = message.visible() && !message.recalled();
    const auto& decision = message.content.decision;
    if (shown && !decision && message.content.contentType == u"chat_history" && message.metadata &&
        message.metadata->chatHistory)
        return {historyElement(*message.metadata->chatHistory)};
    const auto shared = shown && !decision ? cards(message.content.sharedParts) : std::vector<SharedCard>();

    auto attachments = shown ? attachmentElements(message.content.attachments()) : QVariantList();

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
