#pragma once

#include "ApprovalRecord.h"
#include "DecisionReply.h"
#include "Observed.h"

struct DecisionResponse;

/// Answers requests for approval that are shown outside of their chats, and notices when any requests have
/// changed.
class Approvals : public SessionPart {
    Q_OBJECT
public:
    explicit Approvals(Session session);

    /// Incremented when any request may have changed, so that lists reload.
    ObservedValue<int> revision;

    /// Throws if any approvals have changed since `revision`. `key` is the one that `DecisionAnswers` uses.
    Task<> answer(ApprovalRecord record, QString key, int revision, std::optional<DecisionReply> reply);

private:
    ChatDecision checked(const ApprovalRecord& record, const DecisionResponse& response) const;
};
