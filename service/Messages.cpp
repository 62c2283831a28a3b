#include "Areas.h"
#include "Artifacts.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

struct Mention {
    QString userId;
};
BOOST_DESCRIBE_STRUCT(Mention, (), (userId))

struct Quote {
    QString kind;
    QUuid id;
};
BOOST_DESCRIBE_STRUCT(Quote, (), (kind, id))

struct SentContent {
    QString contentType;
    std::vector<QJsonObject> parts;
    std::optional<QJsonObject> linkPreview;
};
BOOST_DESCRIBE_STRUCT(SentContent, (), (contentType, parts, linkPreview))

struct Sending {
    QString requestId;
    SentContent content;
    std::optional<QJsonObject> metadata;
    std::optional<QJsonObject> quote;
    std::optional<QString> parentId;
    std::optional<std::vector<Mention>> mentions;
    std::optional<QString> assistantId;
    std::optional<QString> mode;
};
BOOST_DESCRIBE_STRUCT(Sending, (),
                      (requestId, content, metadata, quote, parentId, mentions, assistantId, mode))

struct TextPart {
    QString type;
    QString text;
};
BOOST_DESCRIBE_STRUCT(TextPart, (), (type, text))

struct MediaPart {
    QString type;
    QString mediaId;
    QUrl url;
    std::optional<QString> filename;
    std::optional<QString> mimeType;
    std::optional<qint64> fileSize;
    std::optional<int> width;
    std::optional<int> height;
    std::optional<double> duration;
};
BOOST_DESCRIBE_STRUCT(MediaPart, (),
                      (type, mediaId, url, filename, mimeType, fileSize, width, height, duration))

struct Sticker {
    QString type;
    QUuid stickerId;
};
BOOST_DESCRIBE_STRUCT(Sticker, (), (type, stickerId))

struct Emoji {
    QString emoji;
};
BOOST_DESCRIBE_STRUCT(Emoji, (), (emoji))

struct Target {
    QString targetConversationId;
};
BOOST_DESCRIBE_STRUCT(Target, (), (targetConversationId))

const Chat& chatOf(const Service& service, const Call& call) {
    return service.chats.chat(call.segment("id"), call.caller.id);
}

const Message& messageOf(const Service& service, const Call& call) {
    const auto& message = service.chats.message(call.segment("message"), call.caller.id);
    if (message.chat != call.segment("id"))
        throw Refusal{404, "There is no such message."};
    return message;
}

void check(const World& world, const SentContent& content) {
    static const std::set<QString> types{"text", "video", "voice", "audio", "file"};
    if (!types.contains(content.contentType))
        throw Refusal{400, "Unknown content_type: " + content.contentType};
    for (const auto& part : content.parts) {
        const auto type = part["type"].toString();
        if (type == "text") {
            bodyOf<TextPart>(part);
        } else if (part.contains("sticker_id")) {
            bodyOf<Sticker>(part);
        } else if (type != "map" && type != "mini_app") {
            static const std::set<QString> media{"image", "video", "voice", "audio", "file"};
            if (!media.contains(type))
                throw Refusal{400, "Unknown part: " + type};
            if (!world.media.find(bodyOf<MediaPart>(part).mediaId))
                throw Refusal{400, "Upload the file first."};
        }
    }
    if (content.parts.empty())
        throw Refusal{400, "The message is empty."};
}

Chats::Draft draftOf(const Service& service, const Call& call, const Chat& chat, const Sending& sending) {
    check(service.world, sending.content);
    const auto& member = *chat.member(call.caller.id);
    for (const auto& other : chat.members)
        if (!chat.isGroup() && service.contacts.isBlocked(call.caller.id, other.account))
            throw Refusal{403, "You can’t message each other."};
    if (chat.metadata["only_admins_can_send"].toBool() && member.role == "member")
        throw Refusal{403, "Only admins can send messages here."};
    Chats::Draft draft{.author = call.caller.id,
                       .content = toJson(sending.content, Keys::snakeCase).toObject(),
                       .requestId = sending.requestId,
                       .parent = sending.parentId,
                       .metadata = sending.metadata.value_or(QJsonObject())};
    if (sending.parentId && service.chats.message(*sending.parentId, call.caller.id).chat != chat.id)
        throw Refusal{400, "The message answers one of another chat."};
    for (const auto& mention : sending.mentions.value_or(std::vector<Mention>())) {
        if (!chat.member(mention.userId))
            throw Refusal{400, "Somebody who is mentioned is not in this chat."};
        draft.mentions.push_back(mention.userId);
    }
    if (sending.quote) {
        bodyOf<Quote>(*sending.quote);
        draft.metadata["quote"] = *sending.quote;
    }
    return draft;
}

QJsonValue send(Service& service, const Call& call) {
    if (call.request.json().contains("artifact_action"))
        return submitAction(service, call);
    const auto sending = call.body<Sending>();
    const auto& chat = chatOf(service, call);
    if (sending.assistantId || sending.mode)
        throw Refusal{400, "Messages to an agent go to its own address."};
    return service.wire.message(service.chats.post(chat, draftOf(service, call, chat, sending)),
                                call.caller.id);
}

/// Plain text for an agent in its own chat: stored first, then handed over.
QJsonValue ask(Service& service, const Call& call) {
    const auto sending = call.body<Sending>();
    const auto& chat = chatOf(service, call);
    const bool isMeant = !chat.isGroup() && std::ranges::any_of(chat.members, [&](const Member& member) {
        const auto& assistant = service.world.accounts.find(member.account)->assistant;
        return assistant && assistant == sending.assistantId;
    });
    if (!isMeant || sending.mode != "personal" || sending.content.contentType != "text")
        throw Refusal{400, "This chat takes text for its own agent."};
    const auto& message = service.chats.post(chat, draftOf(service, call, chat, sending));
    if (!service.agents.hear(chat, message))
        throw Problem{503,
                      "worker_disconnected",
                      "The agent can’t be reached.",
                      {{"request_id", sending.requestId}, {"message_id", message.id}, {"retryable", true}}};
    auto answer = service.wire.message(message, call.caller.id);
    auto metadata = message.metadata;
    metadata["dispatch"] = QJsonObject{{"status", "queued"}};
    answer["metadata"] = metadata;
    return answer;
}

QJsonArray listed(const Service& service, const Call& call, Chats::History::const_iterator begin,
                  Chats::History::const_iterator end) {
    QJsonArray messages;
    for (auto message = begin; message != end; ++message)
        messages.append(service.wire.message(**message, call.caller.id));
    return messages;
}

QJsonValue page(const Service& service, const Call& call) {
    const auto& chat = chatOf(service, call);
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
    const auto& chat = chatOf(service, call);
    const auto& history = service.chats.history(chat.id);
    const qint64 after = call.number("after_seq", 0, 0, std::numeric_limits<int>::max());
    const qint64 begin =
        std::min<qint64>(std::max(after, chat.member(call.caller.id)->cleared), history.size());
    const qint64 end = std::min<qint64>(begin + call.number("limit", 50, 1, 100), history.size());
    return listed(service, call, history.begin() + begin, history.begin() + end);
}

/// The messages of the chat that the caller sees and that are wanted.
QJsonArray chosen(const Service& service, const Call& call,
                  const std::function<bool(const Message&)>& isWanted) {
    const auto& chat = chatOf(service, call);
    QJsonArray messages;
    for (const auto* message : service.chats.history(chat.id))
        if (isWanted(*message) && service.chats.isVisible(*message, *chat.member(call.caller.id)))
            messages.append(service.wire.message(*message, call.caller.id));
    return messages;
}

QJsonValue replies(const Service& service, const Call& call) {
    const auto parent = messageOf(service, call).id;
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
        if (member.account != message.author && member.receipts && reading != member.readings.end())
            readers.append(QJsonObject{{"user_id", member.account}, {"read_at", reading->at}});
    }
    return QJsonObject{{"message_id", message.id}, {"read_by", readers}};
}

QJsonValue react(Service& service, const Call& call, const QString& emoji, bool add) {
    if (emoji.isEmpty() || emoji.size() > 32)
        throw Refusal{400, "This is no emoji."};
    service.chats.react(messageOf(service, call), call.caller.id, emoji, add);
    return QJsonObject();
}

QJsonValue recall(Service& service, const Call& call) {
    const auto& message = messageOf(service, call);
    if (message.author != call.caller.id || message.created < service.world.stamp(-120s))
        throw Refusal{409, "It is too late to recall this message."};
    service.chats.recall(message);
    return service.wire.message(message, call.caller.id);
}

QJsonValue forward(Service& service, const Call& call) {
    const auto& message = messageOf(service, call);
    const auto& target = service.chats.chat(call.body<Target>().targetConversationId, call.caller.id);
    service.chats.post(
        target, {.author = call.caller.id, .content = message.content, .metadata = {{"forwarded", true}}});
    return QJsonObject();
}

QJsonValue pin(Service& service, const Call& call, bool pinned) {
    const auto& chat = chatOf(service, call);
    if (!chat.isGroup() || chat.member(call.caller.id)->role == "member")
        throw Refusal{403, "Only admins can pin messages."};
    service.chats.change(messageOf(service, call), [&](Message& message) { message.pinned = pinned; });
    return QJsonObject();
}

} // namespace

void serveMessages(Service& service) {
    auto& api = service.api;
    const QByteArray messages = "/conversations/{id}/messages";
    const QByteArray message = messages + "/{message}";
    api.route("GET", messages, [&](const Call& call) { return page(service, call); });
    api.route("POST", messages, [&](const Call& call) { return send(service, call); });
    api.route("POST", "/vyn/conversations/{id}/chat", [&](const Call& call) { return ask(service, call); });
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
    api.route("POST", message + "/recall", [&](const Call& call) { return recall(service, call); });
    api.route("POST", message + "/forward", [&](const Call& call) { return forward(service, call); });
    api.route("POST", message + "/pin", [&](const Call& call) { return pin(service, call, true); });
    api.route("DELETE", message + "/pin", [&](const Call& call) { return pin(service, call, false); });
    api.route("DELETE", message, [&](const Call& call) {
        service.chats.remove(messageOf(service, call), call.caller.id);
        return QJsonObject();
    });
}

} // namespace service
