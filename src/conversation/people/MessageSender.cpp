#include "MessageSender.h"

#include "ChatHistory.h"
#include "SenderProfile.h"
#include "Tickles.h"

MessageSender::MessageSender() {
    subject.setBinding([this] {
        const auto message = conversation.value() ? conversation->history.original(messageId) : std::nullopt;
        auto person = message ? conversation->get<Tickles>().target(**message) : std::nullopt;
        if (message && !person)
            person = senderProfile(**message);
        return person ? ProfileSubject::of(*person) : ProfileSubject();
    });
}

#include "moc_MessageSender.cpp"
