#include "MessageSummary.h"

#include "Characters.h"
#include "DateText.h"
#include "MarkdownDocument.h"

MessageSummary MessageSummary::of(const ChatMessage& message) {
    const auto date = message.date();
    return {.messageId = message.messageId,
            .name = message.author.name(),
            .time = date ? dateText(*date, "MMMdjmm") : QString(),
            .preview = plainLine(message.preview())};
}

QString plainLine(const QString& preview) {
    constexpr int maxShown = 320;
    return MarkdownDocument::preview(firstCharacters(preview, maxShown)).simplified();
}
