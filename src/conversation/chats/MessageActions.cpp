#include "MessageActions.h"

#include "Clock.h"
#include "FailureReporter.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "LostReply.h"
#include "MessageAction.h"
#include "MessageReloads.h"
#include "NetworkError.h"
#include "Tickle.h"
#include "UnconfirmedAction.h"

MessageActions::MessageActions(Conversation& conversation)
    : ChatPart(conversation) {
    error.onChange(this, &MessageActions::reportError);
}

void MessageActions::reportError() {
    if (error.value().isEmpty() || page)
        return;
    conversation.session.get<FailureReporter>().report({.title = tr("Couldn’t complete the action"),
                                                        .about = conversation.chat.value().name(),
                                                        .reason = error,
                                                        .dismissed = [chat = conversation.weak_from_this()] {
                                                            if (const auto held = chat.lock())
                                                                held->get<MessageActions>().error = QString();
                                                        }});
}

Task<bool> MessageActions::perform(MessageAction action, ChatMessage message) {
    if (message.conversationId != conversation.id())
        co_return false;
    const auto loaded = conversation.history.loadedMessage(message.messageId);
    // A nudge can be recalled even if it is no longer loaded.
    if (!loaded && (action.kind != MessageAction::Kind::recall || conversation.accessDenied ||
                    message.sequenceId <= conversation.history.loaded().cleared ||
                    !canRecallTickle(message, conversation.accountID(), Clock::date())))
        co_return false;
    const auto target = loaded ? **loaded : message;
    try {
        const auto request = action.request(target, conversation.accountID());
        const UnconfirmedAction asked(conversation.session, action, target);
        if (action.kind == MessageAction::Kind::recall) {
            std::optional<ChatMessage> answer;
            co_await changeAndVerify(
                [&]() -> Task<> { answer = co_await conversation.session.read<ChatMessage>(request); },
                [&] { return wasApplied(asked); });
            const auto recalled =
                answer ? *answer : co_await fetchMessage(conversation.session, target.messageId);
            if (recalled.messageId != target.messageId || recalled.conversationId != conversation.id() ||
                !recalled.recalled())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            conversation.history.receiveRecall(recalled);
            co_return true;
        }
        try {
            if (action.kind == MessageAction::Kind::forward)
                co_await forward(asked, request);
            else
                co_await changeAndVerify([&] { return conversation.session.perform(request); },
                                         [&] { return wasApplied(asked); });
        } catch (const NetworkError& refusal) {
            // Already deleted, by an earlier click or on another device.
            if (action.kind != MessageAction::Kind::delete_ || refusal.status != 404)
                throw;
        }
        if (action.kind == MessageAction::Kind::react) {
            // A page that is being loaded may not contain the reaction yet.
            if (conversation.historySync.loading)
                co_await conversation.historySync.load({});
            co_await conversation.get<MessageReloads>().reload(target.messageId);
        } else if (action.kind == MessageAction::Kind::delete_)
            conversation.history.remove(target.messageId);
        co_return true;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    co_return false;
}

/// If the last forward may have failed because of the network, trying again must not create a second copy.
Task<> MessageActions::forward(UnconfirmedAction asked, APIRequest request) {
    if (unconfirmedForward && unconfirmedForward->isSame(asked)) {
        asked = *unconfirmedForward;
        if (co_await wasApplied(asked)) {
            unconfirmedForward.reset();
            co_return;
        }
    }
    unconfirmedForward = asked;
    try {
        co_await changeAndVerify([&] { return conversation.session.perform(request); },
                                 [&] { return wasApplied(asked); });
    } catch (const std::exception& failure) {
        if (!isOutage(failure))
            unconfirmedForward.reset();
        throw;
    }
    unconfirmedForward.reset();
}

void MessageActions::begin(const MessageAction& action, const ChatMessage& message) {
    scope.start([this, action, message]() -> Task<> {
        // The inbox may show this message as the last one.
        if (co_await perform(action, message))
            co_await conversation.session.get<Inbox>().load({});
    });
}

void MessageActions::react(const QString& emoji, const ChatMessage& message) {
    scope.start(toggle(emoji, message));
}

Task<> MessageActions::toggle(QString emoji, ChatMessage message) {
    const auto lock = co_await reacting.lock();
    // If nothing seemed to happen, people click again, and mean the same. Do nothing if the reaction has
    // already changed.
    const auto& account = conversation.accountID();
    const auto now = conversation.history.loadedMessage(message.messageId);
    if (now && (*now)->hasReaction(emoji, account) != message.hasReaction(emoji, account))
        co_return;
    co_await perform(MessageAction::react(emoji), message);
}

#include "moc_MessageActions.cpp"
