#pragma once

#include "Records.h"

namespace service {

/// What an agent may do. Its id is that of the agent.
struct AgentPolicy {
    QString id;
    /// Incremented with each change, so that the owner's devices don't overwrite each other's changes.
    int version = 1;
    bool paused = false;
    bool manageContactRequests = false;
    bool allowPostEngagement = true;
    /// The owner's connected services that the agent may use.
    std::vector<QString> grants;
};
BOOST_DESCRIBE_STRUCT(AgentPolicy, (),
                      (id, version, paused, manageContactRequests, allowPostEngagement, grants))

/// A cloud computer on which an agent runs.
struct Sandbox {
    QString id;
    QString agent;
    /// "starting", "running", "paused" or "error"
    QString status = "starting";
    /// The id of the agent's program on this computer, once it has been started.
    std::optional<QString> client;
    QString engine = "vyn";
};
BOOST_DESCRIBE_STRUCT(Sandbox, (), (id, agent, status, client, engine))

/// Where an agent runs, and how it got there. Its id is that of the agent. The owner's computer is stored in
/// the agent's `Account`.
struct AgentPlace {
    QString id;
    /// The id of the agent's cloud computer.
    std::optional<QString> sandbox;
    /// "setting_up", "failed" or "cli_connected" if the service sets up the cloud computer, otherwise empty.
    std::optional<QString> setup;
    /// When the agent moved to its current computer; empty while it is moving to another one.
    std::optional<QString> bound;
    /// The owner's computer that the agent has left.
    std::optional<Computer> left;
    /// Whether the agent's program is currently disconnected.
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

/// The email address of an agent. Its id is that of the agent.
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

/// The phone number of an agent. Its id is that of the agent.
struct PhoneLine {
    QString id;
    QString line;
    QString number;
    /// The id of the purchase, so that a repeated request doesn't buy a second number.
    QString purchase;
    int minutesLeft = 0;
    QString paidThrough;
    /// When the agent's last call ends.
    QString callEnds;
};
BOOST_DESCRIBE_STRUCT(PhoneLine, (), (id, line, number, purchase, minutesLeft, paidThrough, callEnds))

/// A current or former call between a person and their agent.
struct VoiceSession {
    QString id;
    /// The id that the client has chosen for the call, in lower case.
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

/// A task that an agent does at certain times. The agent reports in the chat with its owner.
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
