#include "TicklePreviews.h"

#include "MessageEvent.h"
#include "Tickle.h"

#include <algorithm>

void TicklePreviews::record(const ChatEvent& event, const QString& reader) {
    if (event.type == u"message.created" && event.contentType() == u"tickle") {
        if (const auto message = messageIn(event))
            record(*message, reader);
    } else if (announcesMessage(event) && event.conversation && event.message) {
        remember({*event.conversation, *event.message, std::nullopt});
    }
}

void TicklePreviews::record(const ChatMessage& message, const QString& reader) {
    if (message.visible() && tickleRecipient(message))
        remember({message.conversationId, message.messageId, tickleLine(message, reader)});
}

bool TicklePreviews::needsLookup(const Chat& row) const {
    const auto known = std::ranges::find(recent, row.conversationId, &Newest::conversation);
    return !row.lastMessagePreviewId && (known == recent.end() || known->id != row.lastMessageId);
}

void TicklePreviews::remember(Newest newest) {
    constexpr size_t maximum = 100;
    std::erase_if(recent, [&](const Newest& known) { return known.conversation == newest.conversation; });
    if (recent.size() >= maximum)
        recent.erase(recent.begin());
    recent.push_back(std::move(newest));
}

Chat TicklePreviews::applying(Chat row) const {
    const auto known = std::ranges::find(recent, row.conversationId, &Newest::conversation);
    if (row.lastMessagePreviewId || known == recent.end() || known->id != row.lastMessageId || !known->line)
        return row;
    row.lastMessagePreview = known->line;
    row.lastMessagePreviewId = "tickle";
    return row;
}
