#include "WireFormat.h"

namespace service {

namespace {

QString tickled(const Message& message, const Account& author, const QString& viewer) {
    const auto name = message.content["target_display_name"].toString();
    const auto text = message.content["tickle_text"].toString();
    const bool isViewer = std::ranges::count(message.mentions, viewer);
    return (author.id == viewer ? "You" : author.name) + " tickled " +
           (text.isEmpty() ? (isViewer ? "you" : name) : (isViewer ? "your" : name + "'s") + ' ' + text);
}

bool isSticker(const Message& message) {
    return message.content["parts"][0].toObject().contains("sticker_id");
}

/// The text of the message, or else the name of its mini app.
QString wordsOf(const Message& message) {
    const auto text = textOf(message);
    const auto part = message.content["parts"][0].toObject();
    return text.isEmpty() && part["type"] == "mini_app" ? part["name"].toString() : text;
}

QString missedCall(const Message& message, const QString& viewer) {
    if (message.author == viewer)
        return "No answer";
    return message.content["data"]["call_type"] == "video" ? "Missed video call" : "Missed voice call";
}

/// The client shows its own texts for these keys.
QString previewKey(const Message& message, const QString& viewer) {
    if (message.isRecalled())
        return message.author == viewer ? "chat_you_recalled_message" : "chats_preview_recalled";
    if (message.metadata.contains("live_location"))
        return "chats_preview_location";
    if (message.metadata.contains("group_invitation"))
        return message.author == viewer ? "chats_preview_group_invitation_sent"
                                        : "chats_preview_group_invitation";
    if (message.metadata.contains("chat_history"))
        return "chats_preview_chat_history";
    if (!textOf(message).isEmpty() || isSticker(message))
        return {};
    static const std::map<QString, QString> keys{
        {"image", "photo"}, {"image_content", "photo"}, {"video", "video"}, {"voice", "voice"},
        {"audio", "audio"}, {"audio_content", "audio"}, {"file", "file"},   {"map", "location"}};
    for (const QJsonValue part : message.content["parts"].toArray())
        if (const auto key = keys.find(part["type"].toString()); key != keys.end())
            return "chats_preview_" + key->second;
    return {};
}

} // namespace

bool isMissedCall(const Message& message) {
    return message.content["event_type"] == "people_call_ended" &&
           message.content["data"]["outcome"] == "missed";
}

QString textOf(const Message& message) {
    QStringList texts;
    for (const QJsonValue part : message.content["parts"].toArray())
        if (part["type"] == "text")
            texts.append(part["text"].toString());
    if (!texts.isEmpty())
        return texts.join('\n');
    for (const auto* key : {"text", "activity_text", "title", "question"})
        if (const auto text = message.content[key].toString(); !text.isEmpty())
            return text;
    return message.content["fragment"]["delta"].toString();
}

QJsonObject WireFormat::account(const Account& account) const {
    const auto* methods = world.signInMethods.find(account.id);
    const bool hasPhone = methods && methods->phone;
    return {{"id", account.id},
            {"display_name", account.name},
            {"email", account.email},
            {"username", account.username},
            {"avatar_url", pictureUrl(account)},
            {"has_password", account.password.has_value()},
            {"phone", hasPhone ? QJsonValue(*methods->phone) : QJsonValue()},
            {"phone_verified", hasPhone},
            {"user_type", account.isAgent() ? 1 : 0}};
}

QJsonObject WireFormat::person(const Account& account) const {
    QJsonObject person{{"id", account.id},
                       {"display_name", account.name},
                       {"username", account.username},
                       {"avatar_url", pictureUrl(account)},
                       {"kind", account.isAgent() ? "agent" : "person"},
                       {"user_type", account.isAgent() ? 1 : 0},
                       {"bio", account.bio}};
    if (const auto* owner = world.accounts.find(account.owner.value_or(QString())))
        person["creator_display_name"] = owner->name;
    return person;
}

QJsonObject WireFormat::message(const Message& message, const QString& viewer) const {
    QJsonObject wire{
        {"message_id", message.id}, {"conversation_id", message.chat}, {"sequence_id", message.sequence}};
    if (const auto deletion = message.deletions.find(viewer); deletion != message.deletions.end()) {
        wire["deleted_at"] = deletion->second;
        return wire;
    }
    const auto& author = *world.accounts.find(message.author);
    QJsonObject sender{{"user", person(author)}, {"role", message.role}};
    if (author.assistant)
        sender["assistant"] = QJsonObject{{"id", *author.assistant}, {"display_name", author.name}};
    wire["created_at"] = message.created;
    wire["author"] = sender;
    wire["content"] = content(message);
    wire["pinned"] = message.pinned;
    wire["reactions"] = toJson(message.reactions);
    auto metadata = message.metadata;
    if (metadata.contains("chat_history"))
        metadata["chat_history"] = history(metadata["chat_history"].toObject());
    wire["metadata"] = metadata;
    if (message.requestId)
        wire["request_id"] = *message.requestId;
    if (message.parent)
        wire["parent_id"] = *message.parent;
    QJsonArray mentions;
    for (const auto& account : message.mentions)
        mentions.append(QJsonObject{{"user_id", account}});
    wire["mentions"] = mentions;
    return wire;
}

QJsonObject WireFormat::content(const Message& message) const {
    auto content = message.content;
    if (message.type() == "agent_ask")
        content["ask_id"] = message.id;
    if (auto question = message.content["owner_question"].toObject(); !question.isEmpty()) {
        question["ask_id"] = message.id;
        content["owner_question"] = question;
    }
    return withFiles(content);
}

QJsonObject WireFormat::withFiles(QJsonObject content) const {
    auto parts = content["parts"].toArray();
    for (qsizetype index = 0; index < parts.size(); ++index)
        parts[index] = part(parts[index].toObject());
    content["parts"] = parts;
    return content;
}

QJsonObject WireFormat::part(QJsonObject part) const {
    const auto* sticker = world.stickers.find(part["sticker_id"].toString().toLower());
    const auto* media = world.media.find(sticker ? sticker->media : part["media_id"].toString());
    if (!media)
        return part;
    const auto add = [&](const char* key, const QJsonValue& value) {
        if (!part.contains(key))
            part[key] = value;
    };
    add("mime_type", media->type);
    add("file_size", media->size);
    if (media->width) {
        add("width", *media->width);
        add("height", *media->height);
    }
    if (media->duration)
        add("duration", *media->duration);
    // The addresses contain the port of the service, which may have changed.
    part["url"] = mediaUrl(media->id);
    if (media->thumbnail)
        part["thumbnail_url"] = mediaUrl(*media->thumbnail);
    if (media->expires)
        part["expires_at"] = *media->expires;
    if (media->isExpired(world.stamp()))
        part["status"] = "expired";
    return part;
}

QJsonObject WireFormat::history(QJsonObject history) const {
    auto items = history["items"].toArray();
    for (qsizetype index = 0; index < items.size(); ++index) {
        auto item = items[index].toObject();
        item["content"] = withFiles(item["content"].toObject());
        if (item.contains("chat_history"))
            item["chat_history"] = this->history(item["chat_history"].toObject());
        items[index] = item;
    }
    history["items"] = items;
    return history;
}

QJsonObject WireFormat::member(const Member& member, const QString& viewer) const {
    QJsonObject wire{{"user_id", member.account},
                     {"role", member.role},
                     {"user", person(*world.accounts.find(member.account))}};
    if (member.account == viewer) {
        wire["mute_notifications"] = member.muted;
        wire["send_read_receipts"] = member.receipts;
        wire["pinned"] = member.pinned;
    }
    return wire;
}

QJsonObject WireFormat::preview(const Chat& chat, const Message& message, const QString& viewer) const {
    const auto& author = *world.accounts.find(message.author);
    // The transcript of a call with an agent can arrive after the message about the call.
    const auto text = message.type() == "tickle"             ? tickled(message, author, viewer)
                      : message.type() == "voice_transcript" ? "Voice call"
                      : isMissedCall(message)                ? missedCall(message, viewer)
                      : isSticker(message)                   ? "Sticker"
                                                             : wordsOf(message).left(500);
    QJsonObject preview{{"last_message_preview", text},
                        {"last_message_at", message.created},
                        {"last_message_id", message.id},
                        {"last_message_sequence_id", message.sequence},
                        {"last_message_sender_role", message.role},
                        {"last_message_sender_id", message.author}};
    if (const auto key = previewKey(message, viewer); !key.isEmpty())
        preview["last_message_preview_id"] = key;
    // The texts of activities already contain the name.
    if (chat.isGroup() && message.type() != "activity")
        preview["last_message_sender_display_name"] = author.name.section(' ', 0, 0);
    return preview;
}

QString WireFormat::mediaUrl(const QString& media) const {
    return "https://" + server.host() + "/media/" + media;
}

QJsonValue WireFormat::pictureUrl(const Account& account) const {
    return account.picture ? QJsonValue(mediaUrl(*account.picture)) : QJsonValue();
}

} // namespace service
