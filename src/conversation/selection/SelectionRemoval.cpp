#include "SelectionRemoval.h"

#include "ChatHistory.h"
#include "Inbox.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "MessageRules.h"

#include <algorithm>

SharedPromise<bool> SelectionRemoval::begin(std::vector<SharedMessage> messages) {
    const SharedPromise<bool> done;
    scope.start([this, messages = std::move(messages), done]() -> Task<> {
        const bool complete = co_await deleteSelection(messages);
        if (complete)
            done.resolve(true);
        co_await room.session.get<Inbox>().load({});
        done.resolve(complete);
    });
    return done;
}

Task<bool> SelectionRemoval::deleteSelection(std::vector<SharedMessage> messages) {
    const auto belongs = [this](const SharedMessage& message) {
        return message->conversationId == room.id() && selectable(*message);
    };
    if (messages.empty() || !std::ranges::all_of(messages, belongs))
        co_return false;
    const auto membership = room.history.loaded().membership;
    for (const auto& message : messages) {
        if (room.accessDenied || !room.session.token() || room.history.loaded().membership != membership)
            co_return false;
        const auto loaded = room.history.loadedMessage(message->messageId);
        if (!loaded || !selectable(**loaded))
            continue;
        if (!co_await room.get<MessageActions>().perform(MessageAction::remove(), **loaded))
            co_return false;
    }
    co_return true;
}

#include "moc_SelectionRemoval.cpp"
