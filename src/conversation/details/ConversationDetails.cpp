#include "APIRequest.h"
#include "Clock.h"
#include "Conversation.h"
#include "Desktop.h"
#include "GroupAvatars.h"
#include "MessageAction.h"
#include "NetworkError.h"
#include "Tickle.h"

// The chat's details, and what the service is asked to do with its messages.

Task<bool> Conversation::loadDetails(bool afterChange) {
    const auto revision = ++detailsRevision;
    const auto stay = history().membership;
    try {
        const auto fetched = co_await session.read<ChatDetails>(
            APIRequest("/conversations/" + pathSegment(id()), HTTPMethod::get));
        checkCancelled();
        if (detailsRevision != revision)
            co_return false;
        if (fetched.id != id())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        details = fetched;
        session.groupAvatars->update(chat, fetched, session.currentProfile());
        co_return true;
    } catch (const std::exception& error) {
        if (detailsRevision != revision)
            co_return false;
        // The person may have come back to the chat since it was refused.
        const bool isBack = stay && history().changedMembership(stay);
        if (NetworkError::is(error, NetworkError::Kind::unavailable) && !isBack)
            denyAccess();
        else if (afterChange || !retryableDelivery(error))
            details = std::nullopt;
    }
    co_return false;
}

Task<bool> Conversation::perform(MessageAction action, ChatMessage message) {
    if (message.conversationId != id())
        co_return false;
    const auto loaded = loadedMessage(message.messageId);
    // A nudge of one's own can be taken back also when it is no longer loaded.
    if (!loaded &&
        (action.kind != MessageAction::Kind::recall || accessDenied ||
         message.sequenceId <= history().cleared || !canRecallTickle(message, accountID(), Clock::date())))
        co_return false;
    const auto target = loaded ? **loaded : message;
    try {
        const auto request = action.request(target, accountID());
        if (action.kind == MessageAction::Kind::recall) {
            const auto recalled = co_await session.read<ChatMessage>(request);
            if (recalled.messageId != target.messageId || recalled.conversationId != id() ||
                !recalled.recalled())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            receiveRecall(recalled);
            co_return true;
        }
        co_await session.perform(request);
        if (action.kind == MessageAction::Kind::react)
            co_await refreshMessage(target.messageId);
        else if (action.kind == MessageAction::Kind::delete_)
            remove(target.messageId);
        co_return true;
    } catch (const std::exception& error) {
        actionError = describe(error);
    }
    co_return false;
}

void Conversation::react(const QString& emoji, const ChatMessage& message) {
    scope.start(
        [this, emoji, message]() -> Task<> { co_await perform(MessageAction::react(emoji), message); });
}

void Conversation::openLink(const QUrl& link) const {
    openAddress(link);
}
