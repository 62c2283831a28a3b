#include "UnconfirmedAction.h"

#include "Inbox.h"
#include "NetworkError.h"

#include <algorithm>

namespace {

struct Arrival {
    struct Mark {
        std::optional<bool> forwarded;
    };
    ChatMessage message;
    Mark mark;
};
BOOST_DESCRIBE_STRUCT(Arrival::Mark, (), (forwarded))

bool hasSameContent(const ChatMessage& one, const ChatMessage& other) {
    return one.content.contentType == other.content.contentType &&
           one.content.displayText() == other.content.displayText() &&
           std::ranges::equal(one.content.attachments(), other.content.attachments(), {},
                              &MessagePart::mediaKey, &MessagePart::mediaKey);
}

} // namespace

template <>
struct JsonCodec<Arrival> {
    static Arrival read(const JsonValue& value, Keys keys) {
        return {.message = fromJson<ChatMessage>(value, keys),
                .mark =
                    JsonReader(value, keys).readable<Arrival::Mark>("metadata").value_or(Arrival::Mark())};
    }
};

namespace {

/// Compares the content, because the service gives forwarded messages an id that the sender doesn't know.
Task<bool> hasForwarded(UnconfirmedAction asked) {
    if (!asked.last)
        co_return false;
    const auto arrivals = co_await asked.session.read<LenientList<std::vector<Arrival>>>(
        APIRequest("/conversations/" + pathSegment(asked.action.value) + "/messages/since", HTTPMethod::get,
                   {{{"after_seq", QString::number(*asked.last)}, {"limit", "50"}}}));
    co_return std::ranges::any_of(arrivals, [&](const Arrival& arrival) {
        return arrival.mark.forwarded == true && arrival.message.isOwn(asked.session.account.id) &&
               hasSameContent(arrival.message, asked.message);
    });
}

Task<bool> isGone(UnconfirmedAction asked) {
    try {
        const auto message = co_await fetchMessage(asked.session, asked.message.messageId);
        co_return message.deletedAt.has_value();
    } catch (const NetworkError& refusal) {
        if (refusal.kind == NetworkError::Kind::unavailable)
            co_return true;
        throw;
    }
}

} // namespace

UnconfirmedAction::UnconfirmedAction(Session session, MessageAction action, ChatMessage message)
    : session(std::move(session))
    , action(std::move(action))
    , message(std::move(message)) {
    if (this->action.kind == MessageAction::Kind::forward)
        if (const auto row = this->session.get<Inbox>().row(this->action.value))
            last = row->latestSequenceId;
}

Task<bool> wasApplied(UnconfirmedAction asked) {
    const auto& [session, action, message, last] = asked;
    const auto& account = session.account.id;
    switch (action.kind) {
    case MessageAction::Kind::react: {
        const auto now = co_await fetchMessage(session, message.messageId);
        co_return now.hasReaction(action.value, account) != message.hasReaction(action.value, account);
    }
    case MessageAction::Kind::forward:
        co_return co_await hasForwarded(asked);
    case MessageAction::Kind::delete_:
        co_return co_await isGone(asked);
    case MessageAction::Kind::recall:
        co_return (co_await fetchMessage(session, message.messageId)).recalled();
    }
    Q_UNREACHABLE();
}

Task<ChatMessage> fetchMessage(Session session, QString id) {
    co_return co_await session.read<ChatMessage>(APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
}
