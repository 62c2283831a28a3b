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
        co_await conversation.session.get<Inbox>().load({});
        done.resolve(complete);
    });
    return done;
}

Task<bool> SelectionRemoval::deleteSelection(std::vector<SharedMessage> messages) {
    const auto belongs = [this](const SharedMessage& message) {
        return message->conversationId == conversation.id() && selectable(*message);
    };
    if (messages.empty() || !std::ranges::all_of(messages, belongs))
        co_return false;
    const auto membership = conversation.history.loaded().membership;
    for (const auto& message : messages) {
        if (conversation.accessDenied || !conversation.session.token() ||
            conversation.history.loaded().membership != membership)
            co_return false;
        const auto loaded = conversation.history.loadedMessage(message->messageId);
        if (!loaded || !selectable(**loaded))
            continue;
        if (!co_await conversation.get<MessageActions>().perform(MessageAction::remove(), **loaded))
            co_return false;
    }
    co_return true;
}

#include "moc_SelectionRemoval.cpp"
