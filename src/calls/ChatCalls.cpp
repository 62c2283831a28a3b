#include "ChatCalls.h"

#include "CallController.h"
#include "Membership.h"

void ChatCalls::begin() {
    auto& calls = store->session.get<CallController>();
    const auto details = [this]() -> const std::optional<ChatDetails>& {
        return room->membership.details.value();
    };
    vyn.setBinding([this, &calls, details] {
        return calls.allowsVynCalls && details() && details()->vyn(room->chat, room->accountID());
    });
    person.setBinding([this, &calls, details] {
        return !vyn && calls.enabled && room->isDirect() && details() &&
               details()->otherPerson(room->accountID());
    });
    restricted.setBinding([this] { return room->membership.postingRestriction().has_value(); });
}

void ChatCalls::start(bool video) {
    store->session.get<CallController>().start(*room.value(),
                                               video ? PeopleCallMode::video : PeopleCallMode::voice);
}

#include "moc_ChatCalls.cpp"
