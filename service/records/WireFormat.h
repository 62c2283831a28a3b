#pragma once

#include "Server.h"
#include "World.h"

namespace service {

/// Converts records to the format of the service's responses and events.
class WireFormat {
public:
    WireFormat(const Server& server, const World& world)
        : server(server)
        , world(world) {}

    /// An account as its owner sees it.
    QJsonObject account(const Account& account) const;
    /// An account as everybody else sees it.
    QJsonObject person(const Account& account) const;
    /// Returns little more than the id of a message that the viewer has deleted.
    QJsonObject message(const Message& message, const QString& viewer) const;
    /// The content of a message, even if somebody has deleted it.
    QJsonObject content(const Message& message) const;
    QJsonObject member(const Member& member, const QString& viewer) const;
    /// The last message in a row of the inbox.
    QJsonObject preview(const Chat& chat, const Message& message, const QString& viewer) const;
    QString mediaUrl(const QString& media) const;
    QJsonValue pictureUrl(const Account& account) const;

private:
    QJsonObject withFiles(QJsonObject content) const;
    /// Adds what is known about the file of the part.
    QJsonObject part(QJsonObject part) const;
    QJsonObject history(QJsonObject history) const;

    const Server& server;
    const World& world;
};

/// The text of a message. Clients describe its attachments themselves.
QString textOf(const Message& message);
/// Whether the message is about a call that nobody has answered.
bool isMissedCall(const Message& message);

} // namespace service
