#include "MessageElements.h"

#include "FaceCodes.h"

#include "ArtifactLink.h"
#include "MarkdownParts.h"
#include "MessageDocuments.h"
#include "MessageFeature.h"
#include "SharedPart.h"
#include "StyledText.h"

namespace {

QVariantMap bubble(const QVariantList& parts) {
    return {{"kind", "text"}, {"parts", parts}};
}

QVariantList plainParts(const QString& text) {
    return textParts(StyledText::plain(FaceCodes::shown(text)));
}

} // namespace

QVariantList styledParts(const QString& text, MessageDocuments& documents) {
    // Some fifty pages. To find the marks in more of them would keep the window waiting.
    constexpr qsizetype longestMarked = 100'000;
    return text.size() > longestMarked ? plainParts(text) : markdownParts(documents.documentFor(text), text);
}

QVariantMap plainBubble(const QString& text) {
    return bubble(plainParts(text));
}

QVariantList messageElements(const ShownMessage& shown, MessageDocuments& documents) {
    QVariantMap main;
    QVariantList elements;
    for (const auto* feature : messageFeatures()) {
        if (!feature->parts)
            continue;
        const auto [instead, below] = feature->parts(shown);
        if (main.isEmpty())
            main = instead;
        else if (!instead.isEmpty())
            elements.append(instead);
        elements += below;
    }
    const auto& message = *shown.message;
    if (main.isEmpty())
        if (const auto words = caption(cards(message.content.sharedParts), bubbleText(message));
            !words.isEmpty())
            main = message.isOwn(shown.room.accountID()) || message.isDecision()
                       ? plainBubble(words)
                       : bubble(styledParts(words, documents));
    if (!main.isEmpty())
        elements.prepend(main);
    else if (elements.isEmpty())
        elements.append(QVariantMap{{"kind", "missing"}, {"text", message.preview()}});
    return elements;
}
