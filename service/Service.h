#pragma once

#include "Agents.h"
#include "Calls.h"
#include "Groups.h"
#include "LiveLocations.h"
#include "NodeMirror.h"
#include "Runtimes.h"
#include "VoiceSessions.h"

/// The hosted service on this computer: it answers as that one would, and refuses what that one would refuse.
///
/// For tests, in memory and fresh in no time. People and agents are made when they are first named.
///
///     Service service;
///     const auto tokens = service.signIn("elis");
///     const auto chat = service.direct("elis", "maya");
///     service.say(chat, "maya", "Lunch?");
///     service.hub.tell({service.id("elis")}, "inbox.updated", {});
///     service.server.fault("GET", "/api/v1/auth/me", {.kind = service::Fault::refused, .status = 503});
///     service.world.advance(11min);
///     service.sessions.expire(service.id("elis"));
///     service.rejectTokens("elis");
///     service.drop("elis");
class Service {
public:
    Service();
    /// Keeps everything in the folder.
    Service(const QString& folder, quint16 port);

    /// Names are usernames; "Maya Lindqvist" is made as "maya.lindqvist".
    const service::Account& person(const QString& name);
    const service::Account& agent(const QString& name, const QString& owner);
    QString id(const QString& name) { return person(name).id; }

    service::Sessions::Tokens signIn(const QString& name);
    /// The last one sent to this address; empty when there is none.
    QString code(const QString& email) const;
    /// Ends every session of this person, as a sign-out elsewhere would.
    void rejectTokens(const QString& name);
    /// Cuts the realtime connections.
    void drop(const QString& name);

    QString direct(const QString& name, const QString& other);
    /// The first is its owner.
    QString group(const QString& title, const std::vector<QString>& names);
    /// Returns the message's id.
    QString say(const QString& chat, const QString& name, const QString& text);

    service::Server server;
    service::World world;
    service::Sessions sessions{world};
    service::Api api{server, sessions};
    service::Wire wire{server, world};
    service::Hub hub{server, sessions, world};
    service::Notices notices{world, hub};
    service::Contacts contacts{world, hub, notices};
    service::Chats chats{world, hub, wire};
    service::Groups groups{world, hub, chats, contacts, notices};
    service::Agents agents{world, hub, chats, notices};
    service::Calls calls{world, hub, chats, contacts};
    service::VoiceSessions voices{world, chats, agents};
    service::Runtimes runtimes{server, sessions, world, hub, chats, agents};
    service::LiveLocations locations{world, hub};
    service::NodeMirror node;

    /// Delivers codes; without it they can only be asked for with `code`.
    std::function<void(const QString& email, const QString& code)> sendCode;
    /// Empty for what it can't translate; without it nothing can be translated.
    std::function<QString(const QString& text, const QString& language)> translate;
    /// Makes somebody who signs in for the first time feel at home.
    std::function<void(const service::Account& person)> welcome;

private:
    Service(const service::Certificate& certificate, const QString& folder, quint16 port);
};
