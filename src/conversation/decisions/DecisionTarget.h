#pragma once

#include "ChatDecision.h"
#include "DecisionReply.h"
#include "Session.h"
#include "Shared.h"

#include <QtQml/qqmlregistration.h>

class Conversation;
struct ApprovalRecord;
struct ChatMessage;

/// A decision in its place: in a chat, or among the approvals. Cards and reviews show it and answer it
/// through this alone.
class DecisionTarget {
    Q_GADGET
    QML_VALUE_TYPE(decisionTarget)
    /// Its review is about a service to sign in to.
    Q_PROPERTY(bool asksForConnector READ asksForConnector)
public:
    DecisionTarget() = default;
    DecisionTarget(const Shared<ChatMessage>& message, Conversation& room);
    /// None when this account can't answer it.
    static std::optional<DecisionTarget> of(const ApprovalRecord& record, const Session& session);

    /// Of the message that asks.
    QString id;
    ChatDecision card;
    std::optional<Session> session;
    /// See `DecisionAnswers::isPending`.
    QString pendingKey;

    // In a binding the first two follow.
    /// An answer is on its way.
    std::function<bool()> busy;
    /// This is still what is asked there.
    std::function<bool()> current;
    /// Without a reply it only asks whether the last one was saved.
    std::function<Task<>(std::optional<DecisionReply> reply)> submit;

    bool isEmpty() const { return id.isEmpty(); }
    bool asksForConnector() const { return card.connectorRequest().has_value(); }
    bool operator==(const DecisionTarget& other) const;

private:
    /// Of the approvals, as this was made.
    int revision = 0;
};
