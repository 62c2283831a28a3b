#pragma once

#include "Records.h"

namespace service {

/// What an agent may do. Its id is the agent's.
struct AgentPolicy {
    QString id;
    /// Counts the changes, so that two owners' devices don't undo each other's.
    int version = 1;
    bool paused = false;
    bool manageContactRequests = false;
    bool allowPostEngagement = true;
    /// Providers of its owner's connections that it may use.
    std::vector<QString> grants;
};
BOOST_DESCRIBE_STRUCT(AgentPolicy, (),
                      (id, version, paused, manageContactRequests, allowPostEngagement, grants))

/// A computer in the cloud, on which one agent runs.
struct Sandbox {
    QString id;
    QString agent;
    /// "starting", "running", "paused" or "error"
    QString status = "starting";
    /// The agent's program there, once it has been started.
    std::optional<QString> client;
    QString engine = "vyn";
};
BOOST_DESCRIBE_STRUCT(Sandbox, (), (id, agent, status, client, engine))

/// How an agent has come to run where it does. Its id is the agent's; a person's computer stands in its
/// account.
struct AgentPlace {
    QString id;
    /// The computer in the cloud that is the agent's own.
    std::optional<QString> sandbox;
    /// "setting_up", "failed" or "cli_connected", when the service has made that one.
    std::optional<QString> setup;
    /// When the agent was bound to the computer that it runs on; none on its way to another one.
    std::optional<QString> bound;
    /// The person's computer that it comes from.
    std::optional<Computer> left;
    /// The program on its own computer does not answer.
    bool away = false;
};
BOOST_DESCRIBE_STRUCT(AgentPlace, (), (id, sandbox, setup, bound, left, away))

/// A page that an agent has built for a chat.
struct Artifact {
    QString id;
    QString chat;
    QString author;
    QString title;
    int revision = 1;
    QString html;
    QString created;
};
BOOST_DESCRIBE_STRUCT(Artifact, (), (id, chat, author, title, revision, html, created))

/// An agent's address for mail. Its id is the agent's.
struct Mailbox {
    QString id;
    QString address;
    bool enabled = true;
};
BOOST_DESCRIBE_STRUCT(Mailbox, (), (id, address, enabled))

struct Mail {
    QString id;
    QString agent;
    /// "inbox" or "sent"
    QString folder;
    QString address;
    QString name;
    std::vector<QString> to;
    QString subject;
    QString text;
    QString created;
};
BOOST_DESCRIBE_STRUCT(Mail, (), (id, agent, folder, address, name, to, subject, text, created))

/// An agent's phone number. Its id is the agent's.
struct PhoneLine {
    QString id;
    QString line;
    QString number;
    /// Of the request that bought it, so that a repeated one buys no second line.
    QString purchase;
    int minutesLeft = 0;
    QString paidThrough;
    /// The agent is on the phone until then.
    QString callEnds;
};
BOOST_DESCRIBE_STRUCT(PhoneLine, (), (id, line, number, purchase, minutesLeft, paidThrough, callEnds))

/// Somebody talks with their agent, or has done so.
struct VoiceSession {
    QString id;
    /// The client's own id of it, lower-case.
    QString attempt;
    QString account;
    QString chat;
    QString agent;
    /// When the first minute was charged.
    std::optional<QString> started;
    int minutes = 0;
    bool hasEnded = false;
};
BOOST_DESCRIBE_STRUCT(VoiceSession, (), (id, attempt, account, chat, agent, started, minutes, hasEnded))

/// What an agent does at set times, in its chat with its owner.
struct Automation {
    QString id;
    QString agent;
    QString title;
    /// "daily:07:30", "weekly:mon:18:00" or "every:90", in minutes
    QString schedule;
    QString zone;
    bool enabled = true;
    QString next;
    std::optional<QString> lastStatus;
};
BOOST_DESCRIBE_STRUCT(Automation, (), (id, agent, title, schedule, zone, enabled, next, lastStatus))

} // namespace service
