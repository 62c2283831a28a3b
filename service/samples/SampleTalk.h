#pragma once

#include "SampleFiles.h"
#include "Service.h"

namespace service {

/// Writes what was said in one chat, from long ago to now.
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

    // Authors are usernames; each returns the message's id.
    QString post(const QString& author, Ago ago, const QJsonObject& content, const More& more = {});
    QString say(const QString& author, Ago ago, const QString& text, const More& more = {});
    /// Several lie in a fan.
    QString sendPhotos(const QString& author, Ago ago, const QStringList& names, const QString& text = {});
    /// As a "video", "voice", "audio" or "file".
    QString sendFile(const QString& author, Ago ago, const QString& type, const QString& name);
    QString sendSticker(const QString& author, Ago ago, const QString& sticker);
    /// What an agent wants its owner to decide.
    void ask(const QString& agent, Ago ago, const QJsonObject& content);
    void react(const QString& message, const QString& emoji, const QStringList& names);

    /// All that was said so far.
    void everyoneReads();
    /// For Elis.
    void pin();
    const Chat& room() const { return *service.world.chats.find(chat); }

private:
    QString stamp(Ago ago) const;

    Service& service;
    SampleFiles& files;
    const QString chat;
    const QDateTime start = service.world.now();
};

} // namespace service
