#pragma once

#include "MessageContent.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>

struct ChatEvent;

/// An agent's request for its owner's approval, as shown in lists of approvals.
struct ApprovalRecord {
    Q_GADGET
    QML_VALUE_TYPE(approvalRecord)
    Q_PROPERTY(QString id MEMBER id)
    Q_PROPERTY(QString name MEMBER name)
    Q_PROPERTY(QString heading READ heading)
    /// The decision, or empty while it is pending.
    Q_PROPERTY(QString outcome READ outcome)
    Q_PROPERTY(QString outcomeIcon READ outcomeIcon)
    /// When the approval was requested, or empty if the service's date is invalid.
    Q_PROPERTY(QString time READ time)
public:
    /// The id of the message that contains the request.
    QString id;
    QString agentUserId;
    std::optional<QString> conversationId;
    MessageContent content;
    QString createdAt;
    /// The user may answer it now.
    bool canAnswer = false;
    /// The user can still see the message in its chat.
    bool cardAvailable = false;
    /// The agent's name. The service doesn't send it; only `pending` sets it.
    QString name;

    bool operator==(const ApprovalRecord&) const = default;

    /// The id of the chat that shows the request, or nothing if it can't be opened there.
    std::optional<QString> destination() const { return cardAvailable ? conversationId : std::nullopt; }
    /// Returns whether the event may be about an approval.
    static bool mayChange(const ChatEvent& event);
    /// Returns whether `decision` is an approval that this record's agent wants from `account`.
    bool asks(const QString& account, const ChatDecision& decision) const;

    QString heading() const;
    QString outcome() const;
    QString outcomeIcon() const;
    QString time() const;

    /// Loads the pending approvals of all agents of the user, with the newest first.
    static Task<std::vector<ApprovalRecord>> pending(Session session);
};
BOOST_DESCRIBE_STRUCT(ApprovalRecord, (),
                      (id, agentUserId, conversationId, content, createdAt, canAnswer, cardAvailable))
