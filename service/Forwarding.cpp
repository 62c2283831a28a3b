#include "Forwarding.h"

#include "Areas.h"
#include "Sending.h"

namespace service {

namespace {

/// The maximum number of forwarded histories in one message, including nested ones.
constexpr qsizetype maxForwards = 20;

struct Target {
    QString targetConversationId;
};
BOOST_DESCRIBE_STRUCT(Target, (), (targetConversationId))

struct Combination {
    QString requestId;
    std::vector<QString> messageIds;
    std::vector<QString> targetConversationIds;
};
BOOST_DESCRIBE_STRUCT(Combination, (), (requestId, messageIds, targetConversationIds))

void requireForwardable(const Message& message) {
    static const std::set<QString> types{"text", "image", "video", "voice", "audio", "file", "chat_history"};
    if (!types.contains(message.type()) || message.metadata.contains("live_location"))
        throw Refusal{409, "This message can’t be forwarded."};
}

const Chat& targetOf(const Service& service, const Call& call, const QString& id) {
    const auto& chat = service.chats.chat(id, call.caller.id);
    requirePosting(service, chat, call.caller.id);
    return chat;
}

QJsonObject copied(const Message& message) {
    auto content = message.content;
    // The question was already asked in the original chat.
    content.remove("owner_question");
    return content;
}

QJsonValue forward(Service& service, const Call& call) {
    const auto& message = service.chats.message(call);
    const auto& target = targetOf(service, call, call.body<Target>().targetConversationId);
    requireForwardable(message);
    QJsonObject metadata{{"forwarded", true}};
    if (message.metadata.contains("chat_history"))
        metadata["chat_history"] = message.metadata["chat_history"];
    service.chats.post(target, {.author = call.caller.id, .content = copied(message), .metadata = metadata});
    return QJsonObject();
}

QString titleOf(const World& world, const Chat& chat) {
    if (chat.isGroup())
        return chat.title;
    QStringList names;
    for (const auto& member : chat.members)
        names.append(world.accounts.find(member.account)->name);
    return names.join(" and ");
}

/// Counts this history and the ones nested in it.
qsizetype forwardsIn(const QJsonObject& history) {
    qsizetype count = 1;
    for (const auto& item : history["items"].toArray())
        if (const auto inner = item.toObject()["chat_history"]; inner.isObject())
            count += forwardsIn(inner.toObject());
    return count;
}

QJsonValue combine(Service& service, const Call& call) {
    const auto combination = call.body<Combination>();
    const auto& chat = service.chats.chat(call);
    const auto& [request, ids, targets] = combination;
    if (ids.size() < 2 || ids.size() > 100 || targets.empty() || targets.size() > 9)
        throw Refusal{400, "Choose 2 to 100 messages and 1 to 9 chats."};
    std::vector<const Message*> messages;
    for (const auto& id : ids) {
        messages.push_back(&service.chats.message(id, call.caller.id));
        if (messages.back()->chat != chat.id)
            throw Refusal{404, "There is no such message."};
        requireForwardable(*messages.back());
    }
    std::ranges::sort(messages, {}, &Message::sequence);
    // Check all chats first, so that either all of them get the message or none.
    std::vector<const Chat*> chats;
    for (const auto& target : targets)
        chats.push_back(&targetOf(service, call, target));
    const auto history = forwardedHistory(service.world, chat, messages);
    // If each history contained the previous one twice, they would soon fill the memory of any computer.
    if (forwardsIn(history) > maxForwards)
        throw Refusal{409, "These messages have been forwarded too often."};
    for (const auto* target : chats)
        service.chats.post(
            *target,
            {.author = call.caller.id,
             .content = {{"content_type", "chat_history"},
                         {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "Chat history"}}}}},
             .requestId = request,
             .metadata = {{"forwarded", true}, {"chat_history", history}}});
    return QJsonObject();
}

} // namespace

QJsonObject forwardedHistory(const World& world, const Chat& chat,
                             const std::vector<const Message*>& messages) {
    QJsonArray items;
    for (const auto* message : messages) {
        const auto& author = *world.accounts.find(message->author);
        QJsonObject item{{"sender", QJsonObject{{"display_name", author.name}}},
                         {"sent_at", message->created},
                         {"content", copied(*message)}};
        if (message->metadata.contains("chat_history"))
            item["chat_history"] = message->metadata["chat_history"];
        items.append(item);
    }
    return {{"title", titleOf(world, chat)}, {"items", items}};
}

void serveForwarding(Service& service) {
    const QByteArray messages = "/conversations/{id}/messages";
    service.api.route("POST", messages + "/{message}/forward",
                      [&](const Call& call) { return forward(service, call); });
    service.api.route("POST", messages + "/combine-forward",
                      [&](const Call& call) { return combine(service, call); });
}

} // namespace service
