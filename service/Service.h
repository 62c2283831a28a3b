#pragma once

#include "Agents.h"
#include "Calls.h"
#include "Groups.h"
#include "LiveLocations.h"
#include "NodeMirror.h"
#include "Runtimes.h"
#include "VoiceSessions.h"

/// A local replacement for the hosted service. It accepts and refuses the same requests.
///
/// In tests, it keeps everything in memory and starts quickly. People and agents are created when they are
/// first mentioned.
///
///     Service service;
///     const auto tokens = service.signIn("elis");
///     const auto chat = service.direct("elis", "maya");
///     service.say(chat, "maya", "Lunch?");
///     service.hub.sendEvent({service.id("elis")}, "inbox.updated", {});
///     service.server.fault("GET", "/api/v1/auth/me", {.kind = service::Fault::refused, .status = 503});
///     service.world.advance(11min);
///     service.sessions.expire(service.id("elis"));
///     service.rejectTokens("elis");
///     service.drop("elis");
class Service {
public:
    Service();
    /// Stores everything in the folder.
    Service(const QString& folder, quint16 port);

    /// Returns a person, and creates them if necessary. The name can be a username, an email address or a
    /// full name: "Maya Lindqvist" gets the username "maya.lindqvist".
    const service::Account& person(const QString& name);
    const service::Account& agent(const QString& name, const QString& owner);
    QString id(const QString& name) { return person(name).id; }

    service::Sessions::Tokens signIn(const QString& name);
    /// The last code that was sent to this address, or empty.
    QString code(const QString& email) const;
    /// Ends all sessions of this person, like a sign-out on another device.
    void rejectTokens(const QString& name);
    /// Interrupts the person's realtime connections.
    void drop(const QString& name);

    QString direct(const QString& name, const QString& other);
    /// Creates a group that belongs to the first person, and returns its id.
    QString group(const QString& title, const std::vector<QString>& names);
    /// Returns the message's id.
    QString say(const QString& chat, const QString& name, const QString& text);

    service::Server server;
    service::World world;
    service::Sessions sessions{world};
    service::Api api{server, sessions};
    service::WireFormat wire{server, world};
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

    /// Called to deliver a code. Without this function, codes are only available from `code`.
    std::function<void(const QString& email, const QString& code)> sendCode;
    /// Translates a text, or returns an empty one if it can't.
    std::function<QString(const QString& text, const QString& language)> translate;
    /// Called for each new person, to create their first chats.
    std::function<void(const service::Account& person)> welcome;

private:
    Service(const service::Certificate& certificate, const QString& folder, quint16 port);
};
