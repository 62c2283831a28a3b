#include "Tickles.h"

#include "APIRequest.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "NetworkError.h"
#include "SenderProfile.h"
#include "Tickle.h"

#include <QScopeGuard>

std::optional<Person> Tickles::target(const ChatMessage& message) const {
    const auto& details = conversation.membership.details.value();
    if (!conversation.chat.value().visible() || message.conversationId != conversation.id() ||
        !message.visible() || message.recalled() || conversation.membership.postingRestriction() ||
        conversation.session.currentProfile().userType == 1 || !details)
        return std::nullopt;
    const auto* const member = details->member(message.author.user.id);
    if (!member || member->userId.isEmpty() || member->userId == conversation.accountID())
        return std::nullopt;
    const auto profile = senderProfile(message);
    if (profile && profile->id == member->userId)
        return profile;

    const auto& user = member->user;
    const bool isAgent = user && (user->userType ? user->userType == 1 : user->kind == u"agent");
    const bool isTheirs = isAgent && user->id == member->userId;
    return message.isVyn() && message.author.user.userType != 0 && isTheirs ? user : std::nullopt;
}

void Tickles::tickle(const ChatMessage& source) {
    const auto person = target(source);
    if (!person || !conversation.session.token() || pending.contains(person->id))
        return;
    pending.insert(person->id);
    scope.start(run(source, *person));
}

Task<> Tickles::run(ChatMessage source, Person target) {
    const auto tickle = co_await send(target);
    if (!tickle)
        co_return;
    auto& inbox = conversation.session.get<Inbox>();
    inbox.tickles.record(*tickle, conversation.accountID());
    Q_EMIT sent(source, *tickle);
    co_await inbox.load({});
}

void Tickles::recall(const ChatMessage& tickle) {
    scope.start([this, tickle]() -> Task<> {
        if (co_await conversation.get<MessageActions>().perform(MessageAction::recall(), tickle))
            co_await conversation.session.get<Inbox>().load({});
    });
}

Task<std::optional<ChatMessage>> Tickles::send(Person target) {
    const auto done = qScopeGuard([&] { pending.remove(target.id); });
    const auto requestID = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    const auto known = conversation.revision.value();
    const auto isSame = [&] {
        return conversation.session.token() && !conversation.accessDenied &&
               conversation.revision.value() == known;
    };
    std::exception_ptr failure;
    try {
        const auto tickle = co_await conversation.session.read<ChatMessage>(
            APIRequest("/conversations/" + pathSegment(conversation.id()) + "/messages", HTTPMethod::post)
                .json({{"request_id", requestID},
                       {"content", QJsonObject{{"content_type", "tickle"}}},
                       {"mentions", QJsonArray{QJsonObject{{"user_id", target.id}}}}}));
        if (tickle.conversationId != conversation.id() || !tickle.isOwn(conversation.accountID()) ||
            tickle.sequenceId <= 0 || tickleRecipient(tickle) != target.id || !tickle.content.tickle ||
            tickle.sendID().value_or(requestID) != requestID)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        co_await conversation.historySync.load({});
        const bool isShown = isSame() && conversation.history.loaded().cleared < tickle.sequenceId;
        co_return isShown ? std::optional(tickle) : std::nullopt;
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (!isSame())
        co_return std::nullopt;
    // If only the response was lost, the history contains the nudge.
    co_await conversation.historySync.load({});
    if (!isSame())
        co_return std::nullopt;
    auto tickle = found(requestID, target.id);
    if (!tickle) {
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            conversation.get<MessageActions>().error = describe(error);
        }
    }
    co_return tickle;
}

std::optional<ChatMessage> Tickles::found(const QString& requestID, const QString& target) const {
    for (const auto& message : conversation.history.loaded().messages)
        if (message->sendID() == requestID && message->isOwn(conversation.accountID()) &&
            tickleRecipient(*message) == target)
            return *message;
    return std::nullopt;
}

#include "moc_Tickles.cpp"
