#pragma once

#include "Agents.h"

/// The hosted service on this computer: it answers as that one would, and refuses what that one would refuse.
///
/// For tests, in memory and fresh in no time:
///
///     Service service;                                   // on a free port: service.server.host()
///     const auto tokens = service.signIn("elis");        // people and agents are made when they are first
///     named const auto chat = service.direct("elis", "maya"); service.say(chat, "maya", "Lunch?"); // stored
///     and told to everyone in the chat service.hub.tell({service.id("elis")}, "inbox.updated", {});
///     service.server.fault("GET", "/api/v1/auth/me", {service::Fault::Kind::status, 503});
///     service.world.advance(11min);                      // codes and tokens grow old
///     service.rejectTokens("elis");
///     service.drop("elis");                              // cuts the realtime connections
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
    void rejectTokens(const QString& name);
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
    service::Chats chats{world, hub, wire};
    service::Agents agents{world, hub, chats};

    /// Delivers codes; without it they can only be asked for with `code`.
    std::function<void(const QString& email, const QString& code)> sendCode;
    /// Makes somebody who signs in for the first time feel at home.
    std::function<void(const service::Account& person)> welcome;

private:
    Service(const service::Certificate& certificate, const QString& folder, quint16 port);
};
