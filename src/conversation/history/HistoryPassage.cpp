#include "HistoryPassage.h"

#include <algorithm>

void HistoryPassage::replace(const ChatMessage& message) {
    if (changed)
        changed->insert(message.messageId);
    const auto held = std::ranges::find(history.messages, message.messageId,
                                        [](const SharedMessage& held) { return held->messageId; });
    if (held != history.messages.end())
        *held = message;
}

void HistoryPassage::remove(const QString& id) {
    if (changed)
        changed->insert(id);
    std::erase_if(history.messages, [&](const SharedMessage& message) { return message->messageId == id; });
}
