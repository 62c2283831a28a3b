#include "ChatCalls.h"

#include "CallController.h"
#include "Membership.h"

void ChatCalls::begin() {
    auto& calls = store->session.get<CallController>();
    const auto details = [this]() -> const std::optional<ChatDetails>& {
        return conversation->membership.details.value();
    };
    vyn.setBinding([this, &calls, details] {
        return calls.allowsVynCalls && details() &&
               details()->vyn(conversation->chat, conversation->accountID());
    });
    person.setBinding([this, &calls, details] {
        return !vyn && calls.enabled && conversation->isDirect() && details() &&
               details()->otherPerson(conversation->accountID());
    });
    restricted.setBinding([this] { return conversation->membership.postingRestriction().has_value(); });
}

void ChatCalls::start(bool video) {
    store->session.get<CallController>().start(*conversation.value(),
                                               video ? PeopleCallMode::video : PeopleCallMode::voice);
}

#include "moc_ChatCalls.cpp"
