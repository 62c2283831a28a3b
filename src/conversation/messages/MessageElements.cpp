#include "MessageElements.h"

#include "ArtifactLink.h"
#include "ChatDecision.h"
#include "ChatMessage.h"
#include "ForwardedHistory.h"
#include "HistoryPreview.h"
#include "MarkdownParts.h"
#include "MessageDocuments.h"
#include "SharedPart.h"
#include "StyledText.h"

namespace {

QVariantMap bubble(const QVariantList& parts) {
    return {{"kind", "text"}, {"parts", parts}};
}

QVariantMap bubble(const StyledText& text) {
    return bubble(textParts(text));
}

QVariantMap textBubble(const QString& text, bool plain, MessageDocuments& documents) {
    // Some fifty pages. To find the marks in more of them would keep the window waiting.
    constexpr qsizetype longestMarked = 100'000;
    return plain || text.size() > longestMarked ? plainBubble(text)
                                                : bubble(markdownParts(documents.documentFor(text), text));
}

} // namespace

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

QVariantList messageElements(const ChatMessage& message, bool own, MessageDocuments& documents,
                             QVariantList attachments, const QVariantMap& question) {
    const bool shown = message.visible() && !message.recalled();
    const auto& decision = message.content.decision;
    const bool isHistory = shown && !decision && message.content.contentType == u"chat_history" &&
                           message.metadata && message.metadata->chatHistory;
    const auto shared = shown && !decision ? cards(message.content.sharedParts) : std::vector<SharedCard>();

    QVariantList elements;
    if (isHistory)
        elements.append(historyElement(*message.metadata->chatHistory));
    else if (decision)
        elements.append(question);
    else if (const auto text = caption(shared, bubbleText(message)); !text.isEmpty())
        elements.append(textBubble(text, own || message.isDecision(), documents));
    else if (shared.empty() && !attachments.isEmpty())
        elements.append(attachments.takeFirst());
    for (const auto& card : shared)
        elements.append(plainBubble(card.equivalent()));
    for (const auto& artifact : artifacts(message))
        elements.append(QVariantMap{{"kind", "artifact"},
                                    {"artifact", artifact.id.toString(QUuid::WithoutBraces)},
                                    {"title", artifact.title}});
    elements += attachments;
    if (elements.isEmpty())
        elements.append(QVariantMap{{"kind", "missing"}, {"text", message.preview()}});
    return elements;
}
