#include "MessageSummary.h"

#include "DateText.h"

MessageSummary MessageSummary::of(const ChatMessage& message) {
    const auto date = message.date();
    return {.messageId = message.messageId,
            .name = message.author.name(),
            .time = date ? dateText(*date, "MMMdjmm") : QString(),
            .preview = message.preview()};
}
