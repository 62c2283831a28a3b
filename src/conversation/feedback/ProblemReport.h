#pragma once

#include "APIRequest.h"
#include "ChatFeedback.h"

/// A report about a message, which is sent to an agent that is involved in it.
struct ProblemReport {
    /// `problem` is about the user's own agent, and `safety` about an agent of another person.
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

        /// Returns nothing if the agent accepts no reports from this account.
        std::optional<Kind> kind(const QString& agent, const QString& account) const;
    };

    QString recipient;
    Kind kind;
    QString reason;
    QString comment;

    static QString title(Kind kind);
    static std::vector<Reason> reasons(Kind kind);
    static bool isTooLong(const QString& comment);

    /// Throws if the report doesn't match its target.
    APIRequest request(const ChatFeedback& target) const;
};
BOOST_DESCRIBE_STRUCT(ProblemReport::Ownership::Agent, (), (id, creatorUserId))
BOOST_DESCRIBE_STRUCT(ProblemReport::Ownership, (), (agents))
