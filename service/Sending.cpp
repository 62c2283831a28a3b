#include "Sending.h"

#include "Areas.h"
#include "Artifacts.h"
#include "Service.h"

namespace service {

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
    std::optional<std::vector<QJsonObject>> parts;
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
    /// The previous part of the conversation, if the message was spoken in a call.
    std::optional<QString> voiceContext;
};
BOOST_DESCRIBE_STRUCT(Sending, (),
                      (requestId, content, metadata, quote, parentId, mentions, assistantId, mode,
                       voiceContext))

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

struct StickerPart {
    QString type;
    QUuid stickerId;
};
BOOST_DESCRIBE_STRUCT(StickerPart, (), (type, stickerId))

void check(const World& world, const SentContent& content) {
    static const std::set<QString> types{"text", "video", "voice", "audio", "file"};
    if (!types.contains(content.contentType))
        throw Refusal{400, "Unknown content_type: " + content.contentType};
    if (!content.parts)
        throw Refusal{400, "parts is missing."};
    for (const auto& part : *content.parts) {
        const auto type = part["type"].toString();
        if (type == "text") {
            bodyOf<TextPart>(part);
        } else if (part.contains("sticker_id")) {
            if (!world.stickers.find(bodyOf<StickerPart>(part).stickerId.toString(QUuid::WithoutBraces)))
                throw Refusal{400, "There is no such sticker."};
        } else if (type != "map" && type != "mini_app") {
            static const std::set<QString> media{"image", "video", "voice", "audio", "file"};
            if (!media.contains(type))
                throw Refusal{400, "Unknown part: " + type};
            if (!world.media.find(bodyOf<MediaPart>(part).mediaId))
                throw Refusal{400, "Upload the file first."};
        }
    }
}

/// A nudge only contains the person who is nudged. Clients put it into words.
QJsonObject tickleContent(const Service& service, const Call& call, const Sending& sending) {
    const auto mentions = sending.mentions.value_or(std::vector<Mention>());
    if (mentions.size() != 1 || mentions.front().userId == call.caller.id || sending.content.parts)
        throw Refusal{400, "A nudge is for one other person."};
    const auto* target = service.world.accounts.find(mentions.front().userId);
    if (!target)
        throw Refusal{400, "There is no such person."};
    QJsonObject content{{"content_type", "tickle"},
                        {"target_display_name", target->name},
                        {"target_is_vyn", target->isAgent()}};
    if (!target->tickle.isEmpty())
        content["tickle_text"] = target->tickle;
    return content;
}

Chats::Draft draftOf(const Service& service, const Call& call, const Chat& chat, const Sending& sending) {
    const bool isTickle = sending.content.contentType == "tickle";
    if (!isTickle)
        check(service.world, sending.content);
    if (!isTickle && sending.content.parts->empty() && !sending.quote)
        throw Refusal{400, "The message is empty."};
    requirePosting(service, chat, call.caller.id);
    for (const auto* key : {"agent_delivery", "chat_history", "group_invitation", "live_location", "source"})
        if (sending.metadata && sending.metadata->contains(key))
            throw Refusal{400, "Only the service says so: " + QString(key)};
    Chats::Draft draft{.author = call.caller.id,
                       .content = isTickle ? tickleContent(service, call, sending)
                                           : toJson(sending.content, Keys::snakeCase).toObject(),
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
        // A text for clients that can't show posts.
        auto parts = draft.content["parts"].toArray();
        parts.append(QJsonObject{{"type", "text"}, {"text", "Shared a post"}, {"quote", true}});
        draft.content["parts"] = parts;
    }
    return draft;
}

QJsonValue send(Service& service, const Call& call) {
    if (call.request.json().contains("artifact_action"))
        return submitAction(service, call);
    const auto sending = call.body<Sending>();
    const auto& chat = service.chats.chat(call);
    if (sending.assistantId || sending.mode || sending.voiceContext)
        throw Refusal{400, "Messages to an agent go to its own address."};
    return service.wire.message(service.chats.post(chat, draftOf(service, call, chat, sending)),
                                call.caller.id);
}

/// Sends text to an agent in its own chat. The message is stored even if the agent can't be reached.
QJsonValue ask(Service& service, const Call& call) {
    const auto sending = call.body<Sending>();
    const auto& chat = service.chats.chat(call);
    const bool isMeant = !chat.isGroup() && std::ranges::any_of(chat.members, [&](const Member& member) {
        const auto& assistant = service.world.accounts.find(member.account)->assistant;
        return assistant && assistant == sending.assistantId;
    });
    if (!isMeant || sending.mode != "personal" || sending.content.contentType != "text")
        throw Refusal{400, "This chat takes text for its own agent."};
    const auto& message = service.chats.post(chat, draftOf(service, call, chat, sending));
    if (!service.agents.deliverToAgents(chat, message))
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

} // namespace

void requirePosting(const Service& service, const Chat& chat, const QString& account) {
    for (const auto& other : chat.members)
        if (!chat.isGroup() && service.contacts.isBlocked(account, other.account))
            throw Refusal{403, "You can’t message each other."};
    if (chat.metadata["only_admins_can_send"].toBool() && chat.member(account)->role == "member")
        throw Refusal{403, "Only admins can send messages here."};
}

void serveSending(Service& service) {
    service.api.route("POST", "/conversations/{id}/messages",
                      [&](const Call& call) { return send(service, call); });
    service.api.route("POST", "/vyn/conversations/{id}/chat",
                      [&](const Call& call) { return ask(service, call); });
}

} // namespace service
