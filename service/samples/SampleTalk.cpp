#include "SampleTalk.h"

namespace service {

/// Moves a time to the hours when people are awake: each day is compressed to the time from 8:00 to 23:00,
/// and today to the time until now.
QString SampleTalk::stamp(Ago ago) const {
    constexpr qint64 hour = 3'600'000;
    const auto day = start.addSecs(-ago.count()).toLocalTime().date();
    const auto midnight = day.startOfDay();
    const auto now = day == start.toLocalTime().date() ? midnight.msecsTo(start) : 0;
    const auto length = now ? now : 24 * hour;
    const auto evening = now ? now : 23 * hour;
    const auto morning = std::min(8 * hour, evening / 2);
    const auto passed = midnight.msecsTo(start.addSecs(-ago.count()));
    return World::stamp(midnight.addMSecs(morning + passed * (evening - morning) / length));
}

QString SampleTalk::post(const QString& author, Ago ago, const QJsonObject& content, const More& more) {
    const auto& account = service.person(author);
    std::vector<QString> mentions;
    for (const auto& name : more.mentions)
        mentions.push_back(service.id(name));
    const QString role = account.isAgent() ? "assistant" : "user";
    return service.chats
        .say(conversation(), {.author = account.id,
                              .content = content,
                              .role = more.role.isEmpty() ? role : more.role,
                              .parent = more.parent,
                              .mentions = mentions,
                              .metadata = more.metadata,
                              .created = stamp(ago)})
        .id;
}

QString SampleTalk::say(const QString& author, Ago ago, const QString& text, const More& more) {
    return post(author, ago, textContent(text), more);
}

QString SampleTalk::sendPhotos(const QString& author, Ago ago, const QStringList& names,
                               const QString& text) {
    QJsonArray parts;
    if (!text.isEmpty())
        parts.append(QJsonObject{{"type", "text"}, {"text", text}});
    for (const auto& name : names)
        parts.append(mediaPart("image", files["photos/" + name]));
    return post(author, ago, {{"content_type", "text"}, {"parts", parts}});
}

QString SampleTalk::sendFile(const QString& author, Ago ago, const QString& type, const QString& name) {
    return post(author, ago, mediaContent(type, files[name]));
}

QString SampleTalk::sendSticker(const QString& author, Ago ago, const QString& sticker) {
    const QJsonObject part{{"type", "image"}, {"sticker_id", sticker}};
    return post(author, ago, {{"content_type", "text"}, {"parts", QJsonArray{part}}});
}

void SampleTalk::ask(const QString& agent, Ago ago, const QJsonObject& content) {
    service.agents.ask(
        conversation(),
        {.author = service.id(agent), .content = content, .role = "assistant", .created = stamp(ago)});
}

void SampleTalk::react(const QString& message, const QString& emoji, const QStringList& names) {
    for (const auto& name : names)
        service.world.messages.edit(message).reactions[emoji].push_back(service.id(name));
}

void SampleTalk::everyoneReads() {
    const auto& messages = service.chats.history(chat);
    for (auto& member : service.world.chats.edit(chat).members)
        member.readThrough(qint64(messages.size()), messages.back()->created);
}

void SampleTalk::pin() {
    service.world.chats.edit(chat).member(service.id("elis"))->pinned = true;
}

} // namespace service
