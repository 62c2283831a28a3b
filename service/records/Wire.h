#pragma once

#include "Server.h"
#include "World.h"

namespace service {

/// How the records look in the service's answers and events.
class Wire {
public:
    Wire(const Server& server, const World& world)
        : server(server)
        , world(world) {}

    /// To its owner.
    QJsonObject account(const Account& account) const;
    /// To everyone else.
    QJsonObject person(const Account& account) const;
    /// A message that the viewer has deleted is little more than its id.
    QJsonObject message(const Message& message, const QString& viewer) const;
    /// Of a message, deleted or not.
    QJsonObject content(const Message& message) const;
    QJsonObject member(const Member& member, const QString& viewer) const;
    /// The parts of an inbox row that tell of the last message.
    QJsonObject preview(const Chat& chat, const Message& message, const QString& viewer) const;
    QString mediaUrl(const QString& media) const;
    QJsonValue pictureUrl(const Account& account) const;

private:
    QJsonObject withFiles(QJsonObject content) const;
    /// With what is known of its file.
    QJsonObject part(QJsonObject part) const;
    QJsonObject history(QJsonObject history) const;

    const Server& server;
    const World& world;
};

/// What a message says in words; its first attachment is described by the client.
QString textOf(const Message& message);
/// Nobody answered it.
bool isMissedCall(const Message& message);

} // namespace service
