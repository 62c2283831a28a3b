#include "MessageForwards.h"

#include "ChatHistory.h"
#include "ChatStore.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "MessageRules.h"
#include "RecentForwards.h"

#include <algorithm>

SharedPromise<bool> MessageForwards::begin(Order order) {
    const SharedPromise<bool> done;
    conversation.get<MessageActions>().error = QString();
    // The message may have been deleted while its menu was open.
    if (order.selection.messages.empty()) {
        done.resolve(refuse());
        return done;
    }
    scope.start([this, order = std::move(order), done]() -> Task<> {
        const bool complete = order.combined ? co_await combine(order) : co_await copy(order);
        done.resolve(complete);
        if (complete)
            co_await conversation.session.get<ChatStore>().refresh({.history = true});
    });
    return done;
}

Task<bool> MessageForwards::combine(Order order) {
    const auto& messages = order.selection.messages;
    if (!std::ranges::all_of(messages,
                             [this](const SharedMessage& message) { return isAvailable(*message); }))
        co_return false;
    try {
        co_await conversation.session.perform(order.selection.combinedRequest(order.targets));
    } catch (const std::exception& failure) {
        conversation.get<MessageActions>().error = describe(failure);
        co_return false;
    }
    QStringList chats(order.targets.begin(), order.targets.end());
    chats.sort();
    conversation.session.get<RecentForwards>().remember(chats);
    co_return true;
}

Task<bool> MessageForwards::copy(Order order) {
    co_return co_await order.copies->send(
        order.selection, order.targets,
        {.forward = [this](SharedMessage message,
                           QString target) { return copy(std::move(message), std::move(target)); },
         .completed =
             [this](const QString& chat) { conversation.session.get<RecentForwards>().remember({chat}); }});
}

Task<bool> MessageForwards::copy(SharedMessage message, QString target) {
    co_return isAvailable(*message) &&
        co_await conversation.get<MessageActions>().perform(MessageAction::forward(target), *message);
}

bool MessageForwards::isAvailable(const ChatMessage& message) {
    const auto held =
        conversation.accessDenied ? std::nullopt : conversation.history.loadedMessage(message.messageId);
    return (held && canForward(**held)) || refuse();
}

bool MessageForwards::refuse() {
    conversation.get<MessageActions>().error = tr("A selected message is no longer available.");
    return false;
}

#include "moc_MessageForwards.cpp"
