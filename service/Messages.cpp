#include "Areas.h"
#include "Emoji.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

struct Emoji {
    QString emoji;
};
BOOST_DESCRIBE_STRUCT(Emoji, (), (emoji))

QJsonArray listed(const Service& service, const Call& call, Chats::History::const_iterator begin,
                  Chats::History::const_iterator end) {
    QJsonArray messages;
    for (auto message = begin; message != end; ++message)
        messages.append(service.wire.message(**message, call.caller.id));
    return messages;
}

QJsonValue page(const Service& service, const Call& call) {
    const auto& chat = service.chats.chat(call);
    const auto& member = *chat.member(call.caller.id);
    const auto& history = service.chats.history(chat.id);
    const qint64 before = call.number("before_seq", history.size() + 1, 1, std::numeric_limits<int>::max());
    const qint64 end = std::max(member.cleared, std::min<qint64>(before - 1, history.size()));
    const qint64 begin = std::max(member.cleared, end - call.number("limit", 50, 1, 100));
    QJsonObject page{{"messages", listed(service, call, history.begin() + begin, history.begin() + end)},
                     {"has_more", begin > member.cleared},
                     {"history_cleared_seq", member.cleared},
                     {"history_membership_id", member.membership}};
    if (begin > member.cleared)
        page["cursor"] = QString::number(begin + 1);
    return page;
}

QJsonValue since(const Service& service, const Call& call) {
    const auto& chat = service.chats.chat(call);
    const auto& history = service.chats.history(chat.id);
    const qint64 after = call.number("after_seq", 0, 0, std::numeric_limits<int>::max());
    const qint64 begin =
        std::min<qint64>(std::max(after, chat.member(call.caller.id)->cleared), history.size());
    const qint64 end = std::min<qint64>(begin + call.number("limit", 50, 1, 100), history.size());
    return listed(service, call, history.begin() + begin, history.begin() + end);
}

/// The messages of the chat that the caller can see and that match the condition.
QJsonArray chosen(const Service& service, const Call& call,
                  const std::function<bool(const Message&)>& isWanted) {
    const auto& chat = service.chats.chat(call);
    QJsonArray messages;
    for (const auto* message : service.chats.history(chat.id))
        if (isWanted(*message) && service.chats.isVisible(*message, *chat.member(call.caller.id)))
            messages.append(service.wire.message(*message, call.caller.id));
    return messages;
}

QJsonValue replies(const Service& service, const Call& call) {
    const auto parent = service.chats.message(call).id;
    auto replies = chosen(service, call, [&](const Message& message) { return message.parent == parent; });
    const int limit = call.number("limit", 50, 1, 100);
    const bool hasMore = replies.size() > limit;
    while (replies.size() > limit)
        replies.removeLast();
    return QJsonObject{{"replies", replies}, {"has_more", hasMore}};
}

QJsonValue status(const Service& service, const Call& call) {
    const auto& message = service.chats.message(call.segment("message"), call.caller.id);
    QJsonArray readers;
    for (const auto& member : service.world.chats.find(message.chat)->members) {
        const auto reading = std::ranges::find_if(
            member.readings, [&](const Reading& reading) { return reading.sequence >= message.sequence; });
        if (member.account != message.author && member.joined.value_or(0) < message.sequence &&
            service.world.showsReading(member) && reading != member.readings.end())
            readers.append(QJsonObject{{"user_id", member.account}, {"read_at", reading->at}});
    }
    return QJsonObject{{"message_id", message.id}, {"read_by", readers}};
}

QJsonValue react(Service& service, const Call& call, const QString& emoji, bool add) {
    if (!isEmoji(emoji))
        throw Refusal{400, "This is no emoji."};
    service.chats.react(service.chats.message(call), call.caller.id, emoji, add);
    return QJsonObject();
}

bool isAgentsChat(const Service& service, const Message& message) {
    const auto& chat = *service.world.chats.find(message.chat);
    return !chat.isGroup() && std::ranges::any_of(chat.members, [&](const Member& member) {
        return service.world.accounts.find(member.account)->isAgent();
    });
}

QJsonValue recall(Service& service, const Call& call) {
    const auto& message = service.chats.message(call);
    if (message.author != call.caller.id || message.created < service.world.stamp(-120s))
        throw Refusal{409, "It is too late to recall this message."};
    // Agents read messages immediately.
    if (message.type() == "activity" || isAgentsChat(service, message))
        throw Refusal{409, "This message can’t be recalled."};
    service.chats.recall(message);
    return service.wire.message(message, call.caller.id);
}

QJsonValue pin(Service& service, const Call& call, bool pinned) {
    const auto& chat = service.chats.chat(call);
    if (!chat.isGroup() || chat.member(call.caller.id)->role == "member")
        throw Refusal{403, "Only admins can pin messages."};
    const auto& message = service.chats.message(call);
    if (pinned && (message.isRecalled() || message.type() == "agent_ask"))
        throw Refusal{409, "This message can’t be pinned."};
    service.chats.change(message, [&](Message& message) { message.pinned = pinned; });
    return QJsonObject();
}

struct Language {
    QString targetLanguage;
};
BOOST_DESCRIBE_STRUCT(Language, (), (targetLanguage))

QJsonValue translate(Service& service, const Call& call) {
    const auto& message = service.chats.message(call.segment("message"), call.caller.id);
    const auto language = call.body<Language>().targetLanguage;
    const auto text = textOf(message);
    if (text.trimmed().isEmpty() || message.isRecalled())
        throw Refusal{400, "There is nothing to translate."};
    const auto translation = service.translate ? service.translate(text, language) : QString();
    if (translation.isEmpty())
        throw Refusal{422, "This can’t be translated."};
    return QJsonObject{{"text", translation}};
}

} // namespace

void serveMessages(Service& service) {
    auto& api = service.api;
    const QByteArray messages = "/conversations/{id}/messages";
    const QByteArray message = messages + "/{message}";
    api.route("GET", messages, [&](const Call& call) { return page(service, call); });
    api.route("GET", messages + "/since", [&](const Call& call) { return since(service, call); });
    api.route("GET", messages + "/pinned", [&](const Call& call) {
        return QJsonObject{{"messages", chosen(service, call, &Message::pinned)}};
    });
    api.route("GET", message + "/replies", [&](const Call& call) { return replies(service, call); });
    api.route("GET", "/messages/{message}", [&](const Call& call) {
        return service.wire.message(service.chats.message(call.segment("message"), call.caller.id),
                                    call.caller.id);
    });
    api.route("GET", "/messages/{message}/status", [&](const Call& call) { return status(service, call); });
    api.route("POST", message + "/reactions",
              [&](const Call& call) { return react(service, call, call.body<Emoji>().emoji, true); });
    api.route("DELETE", message + "/reactions",
              [&](const Call& call) { return react(service, call, call.parameter("emoji"), false); });
    api.route("POST", "/messages/{message}/translate",
              [&](const Call& call) { return translate(service, call); });
    api.route("POST", message + "/recall", [&](const Call& call) { return recall(service, call); });
    api.route("POST", message + "/pin", [&](const Call& call) { return pin(service, call, true); });
    api.route("DELETE", message + "/pin", [&](const Call& call) { return pin(service, call, false); });
    api.route("DELETE", message, [&](const Call& call) {
        service.chats.remove(service.chats.message(call), call.caller.id);
        return QJsonObject();
    });
}

} // namespace service
