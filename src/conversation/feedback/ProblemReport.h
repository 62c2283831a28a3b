#pragma once

#include "APIRequest.h"
#include "ChatFeedback.h"

/// A complaint about a message, to the agent that it has to do with.
struct ProblemReport {
    /// About an agent of the user's own, or about somebody else's.
    enum class Kind { problem, safety };
    struct Reason {
        QString value;
        QString label;
    };
    /// The user's agents as the service lists them.
    struct Ownership {
        struct Agent {
            QString id;
            std::optional<QString> creatorUserId;
        };
        std::vector<Agent> agents;

        /// None when the agent takes no reports from this account.
        std::optional<Kind> kind(const QString& agent, const QString& account) const;
    };

    QString recipient;
    Kind kind;
    QString reason;
    QString comment;

    static QString title(Kind kind);
    static std::vector<Reason> reasons(Kind kind);
    static bool isTooLong(const QString& comment);

    /// Throws when it doesn't fit its target.
    APIRequest request(const ChatFeedback& target) const;
};
BOOST_DESCRIBE_STRUCT(ProblemReport::Ownership::Agent, (), (id, creatorUserId))
BOOST_DESCRIBE_STRUCT(ProblemReport::Ownership, (), (agents))
