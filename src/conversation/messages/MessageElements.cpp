#include "MessageElements.h"

#include "FaceCodes.h"

#include "ArtifactLink.h"
#include "MarkdownParts.h"
#include "MessageDocuments.h"
#include "PostQuote.h"
#include "SharedPart.h"
#include "StyledText.h"
#include "Translated.h"

#include <cmath>

namespace {

QVariantMap bubble(const QVariantList& parts) {
    return {{"kind", "text"}, {"parts", parts}};
}

/// Returns whether the text is short enough to be parsed. More than about a hundred pages would block the
/// window.
bool isMarked(const QString& text) {
    return text.size() <= 262'144;
}

/// Returns whether the message's text can contain formatting.
bool isStyled(const ShownMessage& shown) {
    return !shown.message->isOwn(shown.conversation.accountID()) && !shown.message->isDecision();
}

QString spokenWords(const ShownMessage& shown) {
    const auto& message = *shown.message;
    if (bubbleText(message).isEmpty() && quotedPost(message))
        return translated("Post");
    if (message.content.contentType == u"chat_history" && message.metadata && message.metadata->chatHistory)
        return translated("Chat history");
    const auto text = message.preview();
    return isStyled(shown) ? spokenText(text, shown.conversation.get<MessageDocuments>())
                           : FaceCodes::plain(FaceCodes::shown(text));
}

QString spokenCall(const ChatMessage& message, const ChatMessage::CallLine& call) {
    // The label of a missed call already says whether it was a video call.
    if (!call.outgoing && message.content.data && message.content.data->outcome == u"missed")
        return call.label;
    const auto kind = call.outgoing
                          ? call.video ? translated("Outgoing video call") : translated("Outgoing voice call")
                      : call.video ? translated("Incoming video call")
                                   : translated("Incoming voice call");
    return translated("%1, %2").arg(kind, call.label);
}

} // namespace

QVariantList plainParts(const QString& text) {
    return textParts(StyledText::plain(FaceCodes::shown(text)));
}

QVariantList styledParts(const QString& text, MessageDocuments& documents) {
    if (isMarked(text))
        if (const auto& document = documents.documentFor(text); !document.blocks.empty())
            return markdownParts(document, text);
    return plainParts(text);
}

QString spokenText(const QString& text, MessageDocuments& documents) {
    const auto words = isMarked(text) ? documents.documentFor(text).spoken() : QString();
    return FaceCodes::plain(FaceCodes::shown(words.isEmpty() ? text : words));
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
            main = isStyled(shown) ? bubble(styledParts(words, documents)) : plainBubble(words);
    if (!main.isEmpty())
        elements.prepend(main);
    else if (elements.isEmpty())
        elements.append(QVariantMap{{"kind", "missing"}, {"text", message.preview()}});
    return elements + end;
}

QString spokenRow(const ShownMessage& shown, const QString& author, const QString& line) {
    const auto call = shown.message->callLine(shown.conversation.accountID());
    if (!call && !line.isEmpty())
        return line;
    QStringList words{call ? spokenCall(*shown.message, *call) : spokenWords(shown)};
    for (const auto* feature : messageFeatures())
        if (feature->spoken)
            if (const auto more = feature->spoken(shown); !more.isEmpty())
                words += more;
    return translated("%1: %2").arg(author, words.join(u", "));
}

int widthLimit(int paneWidth) {
    const int share = std::clamp(int(std::floor((paneWidth - 40) * 0.64)), 260, 560);
    return std::clamp(paneWidth - 130, 0, share);
}
