#include "MessageEvent.h"

std::optional<ChatMessage> messageIn(const ChatEvent& event) {
    try {
        return fromJson<ChatMessage>(event.body, Keys::snakeCase);
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

bool announcesMessage(const ChatEvent& event) {
    const auto kind = event.contentType();
    return event.type == u"message.created" && kind && kind != u"tickle";
}
