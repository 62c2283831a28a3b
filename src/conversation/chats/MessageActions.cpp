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

MessageActions::MessageActions(Conversation& room)
    : ChatPart(room) {
    error.onChange(this, &MessageActions::reportError);
}

void MessageActions::reportError() {
    if (error.value().isEmpty() || page)
        return;
    room.session.get<FailureReporter>().report({.title = tr("Couldn’t complete the action"),
                                                .about = room.chat.value().name(),
                                                .reason = error,
                                                .dismissed = [chat = room.weak_from_this()] {
                                                    if (const auto held = chat.lock())
                                                        held->get<MessageActions>().error = QString();
                                                }});
}

Task<bool> MessageActions::perform(MessageAction action, ChatMessage message) {
    if (message.conversationId != room.id())
        co_return false;
    const auto loaded = room.history.loadedMessage(message.messageId);
    // A nudge can be recalled even if it is no longer loaded.
    if (!loaded && (action.kind != MessageAction::Kind::recall || room.accessDenied ||
                    message.sequenceId <= room.history.loaded().cleared ||
                    !canRecallTickle(message, room.accountID(), Clock::date())))
        co_return false;
    const auto target = loaded ? **loaded : message;
    try {
        const auto request = action.request(target, room.accountID());
        const UnconfirmedAction asked(room.session, action, target);
        if (action.kind == MessageAction::Kind::recall) {
            std::optional<ChatMessage> answer;
            co_await changeAndVerify(
                [&]() -> Task<> { answer = co_await room.session.read<ChatMessage>(request); },
                [&] { return wasApplied(asked); });
            const auto recalled = answer ? *answer : co_await fetchMessage(room.session, target.messageId);
            if (recalled.messageId != target.messageId || recalled.conversationId != room.id() ||
                !recalled.recalled())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            room.history.receiveRecall(recalled);
            co_return true;
        }
        try {
            if (action.kind == MessageAction::Kind::forward)
                co_await forward(asked, request);
            else
                co_await changeAndVerify([&] { return room.session.perform(request); },
                                         [&] { return wasApplied(asked); });
        } catch (const NetworkError& refusal) {
            // Already deleted, by an earlier click or on another device.
            if (action.kind != MessageAction::Kind::delete_ || refusal.status != 404)
                throw;
        }
        if (action.kind == MessageAction::Kind::react) {
            // A page that is being loaded may not contain the reaction yet.
            if (room.historySync.loading)
                co_await room.historySync.load({});
            co_await room.get<MessageReloads>().reload(target.messageId);
        } else if (action.kind == MessageAction::Kind::delete_)
            room.history.remove(target.messageId);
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
        co_await changeAndVerify([&] { return room.session.perform(request); },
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
            co_await room.session.get<Inbox>().load({});
    });
}

void MessageActions::react(const QString& emoji, const ChatMessage& message) {
    scope.start(toggle(emoji, message));
}

Task<> MessageActions::toggle(QString emoji, ChatMessage message) {
    const auto lock = co_await reacting.lock();
    // If nothing seemed to happen, people click again, and mean the same. Do nothing if the reaction has
    // already changed.
    const auto& account = room.accountID();
    const auto now = room.history.loadedMessage(message.messageId);
    if (now && (*now)->hasReaction(emoji, account) != message.hasReaction(emoji, account))
        co_return;
    co_await perform(MessageAction::react(emoji), message);
}

#include "moc_MessageActions.cpp"
