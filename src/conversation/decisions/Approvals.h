#pragma once

#include "ApprovalRecord.h"
#include "DecisionReply.h"
#include "Observed.h"

struct DecisionResponse;

/// What the user's agents want approved, in all their chats.
class Approvals : public SessionPart {
    Q_OBJECT
public:
    explicit Approvals(Session session);

    /// Counts the changes that any of them may have seen: lists load again.
    ObservedValue<int> revision;

    /// Throws when the approvals have changed since that revision. `key` is that of `DecisionAnswers`.
    Task<> answer(ApprovalRecord record, QString key, int revision, std::optional<DecisionReply> reply);

private:
    ChatDecision checked(const ApprovalRecord& record, const DecisionResponse& response) const;
};
