#pragma once

#include "Chat.h"
#include "Failure.h"
#include "Session.h"

/// The account's main agent, which receives the questions.
struct AskVynTarget {
    /// The ids of the agent as an assistant and as a user.
    QString setup;
    QString agent;
    /// The id of its direct chat; absent if there is none yet.
    std::optional<QString> chat;
    QString name;
    std::optional<QString> avatar;

    bool operator==(const AskVynTarget&) const = default;
};

/// The account has another main agent now, or the agent has another chat.
class AskTargetChanged final : public Failure {
public:
    explicit AskTargetChanged(AskVynTarget now)
        : now(std::move(now)) {}
    QString description() const override;

    const AskVynTarget now;
};

// Both throw an error message for the person.
Task<AskVynTarget> loadAskTarget(Session session);
/// Returns the agent's chat. Throws `AskTargetChanged` if the question would reach another agent.
Task<Chat> askDestination(AskVynTarget target, Session session);
