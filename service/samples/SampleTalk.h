#pragma once

#include "SampleFiles.h"
#include "Service.h"

namespace service {

/// Writes the messages of a chat, from the oldest to the newest.
class SampleTalk {
public:
    using Ago = std::chrono::seconds;
    struct More {
        std::optional<QString> parent;
        QJsonObject metadata;
        std::vector<QString> mentions;
        QString role;
    };

    SampleTalk(Service& service, SampleFiles& files, const QString& chat)
        : service(service)
        , files(files)
        , chat(chat) {}

    // Authors are usernames. These functions return the message's id.
    QString post(const QString& author, Ago ago, const QJsonObject& content, const More& more = {});
    QString say(const QString& author, Ago ago, const QString& text, const More& more = {});
    /// Clients show several photos as a fan.
    QString sendPhotos(const QString& author, Ago ago, const QStringList& names, const QString& text = {});
    /// `type` is "video", "voice", "audio" or "file".
    QString sendFile(const QString& author, Ago ago, const QString& type, const QString& name);
    QString sendSticker(const QString& author, Ago ago, const QString& sticker);
    /// Makes an agent ask its owner for a decision.
    void ask(const QString& agent, Ago ago, const QJsonObject& content);
    void react(const QString& message, const QString& emoji, const QStringList& names);

    /// Marks all messages so far as read.
    void everyoneReads();
    /// Pins the chat in the inbox of Elis.
    void pin();
    const Chat& conversation() const { return *service.world.chats.find(chat); }

private:
    QString stamp(Ago ago) const;

    Service& service;
    SampleFiles& files;
    const QString chat;
    const QDateTime start = service.world.now();
};

} // namespace service
