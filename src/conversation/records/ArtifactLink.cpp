#include "ArtifactLink.h"

#include "ArtifactAction.h"
#include "ChatMessage.h"
#include "PostQuote.h"
#include "Translated.h"

std::vector<ArtifactLink> artifacts(const ChatMessage& message) {
    if (!message.visible() || message.recalled())
        return {};
    const auto untitled = translated("View artifact");
    if (message.metadata && message.metadata->artifactAction)
        return {{message.metadata->artifactAction->artifactId, untitled}};

    std::vector<ArtifactLink> links;
    for (const auto& part : message.content.parts) {
        if (part.type != u"artifact" || !part.artifactId)
            continue;
        const auto title = part.title.value_or(QString()).trimmed();
        links.push_back({*part.artifactId, title.isEmpty() ? untitled : title});
    }
    return links;
}

QString bubbleText(const ChatMessage& message) {
    if (!message.recalled() && message.metadata && message.metadata->artifactAction)
        return translated("Submitted “%1”").arg(message.metadata->artifactAction->action);
    if (!quotedPost(message))
        return message.content.displayText();

    QStringList texts;
    for (const auto& part : message.content.parts)
        if (part.type == u"text" && part.quote != true && part.text)
            texts += *part.text;
    return texts.join('\n');
}
