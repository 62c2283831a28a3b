#include "MessageElements.h"

#include "FaceCodes.h"

#include "ArtifactLink.h"
#include "MarkdownParts.h"
#include "MessageDocuments.h"
#include "SharedPart.h"
#include "StyledText.h"

#include <cmath>

namespace {

QVariantMap bubble(const QVariantList& parts) {
    return {{"kind", "text"}, {"parts", parts}};
}

QVariantList styledParts(const QString& text, MessageDocuments& documents) {
    // Some fifty pages. To find the marks in more of them would keep the window waiting.
    constexpr qsizetype longestMarked = 100'000;
    return text.size() > longestMarked ? plainParts(text) : markdownParts(documents.documentFor(text), text);
}

} // namespace

QVariantList plainParts(const QString& text) {
    return textParts(StyledText::plain(FaceCodes::shown(text)));
}

QVariantMap plainBubble(const QString& text) {
    return bubble(plainParts(text));
}

MessageFeature::Line messageLine(const ShownMessage& shown) {
    for (const auto* feature : messageFeatures())
        if (feature->line)
            if (auto line = feature->line(shown); !line.text.isEmpty())
                return line;
    return {};
}

QVariantList messageElements(const ShownMessage& shown, MessageDocuments& documents) {
    QVariantMap main;
    QVariantMap card;
    QVariantList elements;
    QVariantList end;
    for (const auto* feature : messageFeatures()) {
        if (!feature->parts)
            continue;
        const auto [instead, words, below, last] = feature->parts(shown);
        if (main.isEmpty())
            main = instead;
        else if (!instead.isEmpty())
            elements.append(instead);
        if (card.isEmpty())
            card = words;
        elements += below;
        end += last;
    }
    const auto& message = *shown.message;
    if (main.isEmpty())
        main = card;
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
    return elements + end;
}

int widthLimit(int paneWidth) {
    const int share = std::clamp(int(std::floor((paneWidth - 40) * 0.64)), 260, 560);
    return std::clamp(paneWidth - 130, 0, share);
}
