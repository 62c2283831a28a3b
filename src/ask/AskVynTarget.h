#pragma once

#include "Chat.h"
#include "Session.h"

/// Where questions go: the account's main agent.
struct AskVynTarget {
    /// The agent, as an assistant and as a user.
    QString setup;
    QString agent;
    /// Its direct chat; none while there is none.
    std::optional<QString> chat;
    QString name;
    std::optional<QString> avatar;

    bool operator==(const AskVynTarget&) const = default;
};

// Both throw what to tell the person.
Task<AskVynTarget> loadAskTarget(Session session);
/// The agent's chat, once it is certain that it is still the same agent.
Task<Chat> askDestination(AskVynTarget target, Session session);
