#include "MessagePins.h"

#include "APIRequest.h"
#include "Membership.h"
#include "MessageActions.h"
#include "MessageLists.h"
#include "MessageReloads.h"
#include "NetworkError.h"

#include <QScopeGuard>

namespace {

struct PinnedPage {
    std::vector<ChatMessage> messages;
};
BOOST_DESCRIBE_STRUCT(PinnedPage, (), (messages))

} // namespace

bool MessagePins::managed() const {
    const auto& details = conversation.membership.details.value();
    if (conversation.chat.value().type != u"group" || conversation.accessDenied || !details ||
        details->id != conversation.id())
        return false;
    const auto* const own = details->member(conversation.accountID());
    return own && (own->role == u"owner" || own->role == u"admin");
}

bool MessagePins::canPin(const ChatMessage& message) const {
    return managed() && conversation.get<MessageLists>().isReadable(message) &&
           (message.pinned == true || (message.supported() && !message.isDecision()));
}

void MessagePins::change(bool pinned, const ChatMessage& message) {
    scope.start(setPinned(pinned, message));
}

Task<> MessagePins::setPinned(bool pinned, ChatMessage message) {
    if (!changing.value().isEmpty() || !canPin(message) || !conversation.session.token())
        co_return;
    changing = message.messageId;
    const auto done = qScopeGuard([this] { changing = QString(); });
    const auto known = conversation.revision.value();
    const auto isSame = [&] {
        return conversation.session.token() && !conversation.accessDenied &&
               conversation.revision.value() == known;
    };
    auto& lists = conversation.get<MessageLists>();
    const APIRequest request("/conversations/" + pathSegment(conversation.id()) + "/messages/" +
                                 pathSegment(message.messageId) + "/pin",
                             pinned ? HTTPMethod::post : HTTPMethod::delete_);
    std::exception_ptr failure;
    try {
        co_await conversation.session.perform(request);
    } catch (const std::exception& error) {
        failure = std::current_exception();
        if (isSame())
            conversation.get<MessageActions>().error = describe(error);
    }
    if (!isSame())
        co_return;
    lists.revision = lists.revision + 1;
    if (failure)
        co_await conversation.membership.loadDetails(false);
    else
        co_await conversation.get<MessageReloads>().reload(message.messageId);
}

Task<std::vector<ChatMessage>> MessagePins::pinnedMessages() {
    if (conversation.chat.value().type != u"group" || conversation.accessDenied)
        throw NetworkError(NetworkError::Kind::unavailable);
    auto page = co_await conversation.read<PinnedPage>(
        APIRequest("/conversations/" + pathSegment(conversation.id()) + "/messages/pinned", HTTPMethod::get));
    const auto& lists = conversation.get<MessageLists>();
    std::erase_if(page.messages, [&](const ChatMessage& message) {
        return !lists.isReadable(message) || message.pinned != true;
    });
    co_return std::move(page.messages);
}

#include "moc_MessagePins.cpp"
