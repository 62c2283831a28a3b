#pragma once

#include "MessageContent.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>

/// What an agent asks its owner to allow, as the lists of approvals hold it.
struct ApprovalRecord {
    Q_GADGET
    QML_VALUE_TYPE(approvalRecord)
    Q_PROPERTY(QString id MEMBER id)
    Q_PROPERTY(QString name MEMBER name)
    Q_PROPERTY(QString heading READ heading)
    /// Empty while nothing is decided.
    Q_PROPERTY(QString outcome READ outcome)
    Q_PROPERTY(QString outcomeIcon READ outcomeIcon)
    /// When it was asked; empty when that can't be read.
    Q_PROPERTY(QString time READ time)
public:
    /// Of the message that asks.
    QString id;
    QString agentUserId;
    std::optional<QString> conversationId;
    MessageContent content;
    QString createdAt;
    /// The user may answer it now.
    bool canAnswer = false;
    /// Its chat can show it.
    bool cardAvailable = false;
    /// Of the agent, where the list holds those of several; the service doesn't send it along.
    QString name;

    bool operator==(const ApprovalRecord&) const = default;

    /// The chat that shows it.
    std::optional<QString> destination() const { return cardAvailable ? conversationId : std::nullopt; }
    /// Whether that is an approval which this record's agent wants from this account.
    bool asks(const QString& account, const ChatDecision& decision) const;

    QString heading() const;
    QString outcome() const;
    QString outcomeIcon() const;
    QString time() const;

    /// What all agents of the user wait for, the newest first.
    static Task<std::vector<ApprovalRecord>> pending(Session session);
};
BOOST_DESCRIBE_STRUCT(ApprovalRecord, (),
                      (id, agentUserId, conversationId, content, createdAt, canAnswer, cardAvailable))
