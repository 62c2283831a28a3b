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
    const auto& details = room.membership.details.value();
    if (room.chat.value().type != u"group" || room.accessDenied || !details || details->id != room.id())
        return false;
    const auto* const own = details->member(room.accountID());
    return own && (own->role == u"owner" || own->role == u"admin");
}

bool MessagePins::canPin(const ChatMessage& message) const {
    return managed() && room.get<MessageLists>().isReadable(message) &&
           (message.pinned == true || (message.supported() && !message.isDecision()));
}

void MessagePins::change(bool pinned, const ChatMessage& message) {
    scope.start(setPinned(pinned, message));
}

Task<> MessagePins::setPinned(bool pinned, ChatMessage message) {
    if (!changing.value().isEmpty() || !canPin(message) || !room.session.token())
        co_return;
    changing = message.messageId;
    const auto done = qScopeGuard([this] { changing = QString(); });
    const auto known = room.revision.value();
    const auto isSame = [&] {
        return room.session.token() && !room.accessDenied && room.revision.value() == known;
    };
    auto& lists = room.get<MessageLists>();
    const APIRequest request("/conversations/" + pathSegment(room.id()) + "/messages/" +
                                 pathSegment(message.messageId) + "/pin",
                             pinned ? HTTPMethod::post : HTTPMethod::delete_);
    std::exception_ptr failure;
    try {
        co_await room.session.perform(request);
    } catch (const std::exception& error) {
        failure = std::current_exception();
        if (isSame())
            room.get<MessageActions>().error = describe(error);
    }
    if (!isSame())
        co_return;
    lists.revision = lists.revision + 1;
    if (failure)
        co_await room.membership.loadDetails(false);
    else
        co_await room.get<MessageReloads>().reload(message.messageId);
}

Task<std::vector<ChatMessage>> MessagePins::pinnedMessages() {
    if (room.chat.value().type != u"group" || room.accessDenied)
        throw NetworkError(NetworkError::Kind::unavailable);
    auto page = co_await room.read<PinnedPage>(
        APIRequest("/conversations/" + pathSegment(room.id()) + "/messages/pinned", HTTPMethod::get));
    const auto& lists = room.get<MessageLists>();
    std::erase_if(page.messages, [&](const ChatMessage& message) {
        return !lists.isReadable(message) || message.pinned != true;
    });
    co_return std::move(page.messages);
}

#include "moc_MessagePins.cpp"
