#include "MessageSender.h"

#include "ChatHistory.h"
#include "SenderProfile.h"

MessageSender::MessageSender() {
    subject.setBinding([this] {
        const auto message = room.value() ? room->history.original(messageId) : std::nullopt;
        const auto person = message ? senderProfile(**message) : std::nullopt;
        return person ? ProfileSubject::of(*person) : ProfileSubject();
    });
}

#include "moc_MessageSender.cpp"
