#pragma once

#include "ChatDecision.h"
#include "DecisionReply.h"
#include "Session.h"
#include "Shared.h"

#include <QtQml/qqmlregistration.h>

class Conversation;
struct ApprovalRecord;
struct ChatMessage;

/// A decision in a chat or in the list of approvals. Cards and reviews only use this class to show and to
/// answer it.
class DecisionTarget {
    Q_GADGET
    QML_VALUE_TYPE(decisionTarget)
    /// The decision is about using a connector.
    Q_PROPERTY(bool asksForConnector READ asksForConnector)
public:
    DecisionTarget() = default;
    DecisionTarget(const Shared<ChatMessage>& message, Conversation& conversation);
    /// Returns nothing if this account can't answer the request.
    static std::optional<DecisionTarget> of(const ApprovalRecord& record, const Session& session);

    /// The id of the message that asks.
    QString id;
    ChatDecision card;
    std::optional<Session> session;
    /// See `DecisionAnswers::isPending`.
    QString pendingKey;

    // `busy` and `current` can be used in bindings.
    /// An answer is being sent.
    std::function<bool()> busy;
    /// The decision hasn't changed since this object was created.
    std::function<bool()> current;
    /// Sends a reply. Without one, only asks whether the last one was saved.
    std::function<Task<>(std::optional<DecisionReply> reply)> submit;

    bool isEmpty() const { return id.isEmpty(); }
    bool asksForConnector() const { return card.connectorRequest().has_value(); }
    bool operator==(const DecisionTarget& other) const;

private:
    /// The revision of `Approvals` when this object was created.
    int revision = 0;
};
