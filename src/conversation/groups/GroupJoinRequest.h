#pragma once

#include "APIRequest.h"
#include "Person.h"
#include "Session.h"

#include <QUuid>

struct ChatDetails;

/// Somebody who wants to join a group whose admins decide about that.
struct GroupJoinRequest {
    QUuid id;
    QString conversationId;
    QString userId;
    std::optional<Person> user;
    /// "pending", "approved" or "rejected".
    QString status;
    std::optional<QString> note;
    bool operator==(const GroupJoinRequest&) const = default;

    /// Those that wait for a decision.
    static Task<std::vector<GroupJoinRequest>> load(Session session, QString conversationId);

    /// Without one the request can't be decided about.
    std::optional<Person> applicant() const;
    /// Throws `NetworkError` when the account can't decide about it.
    APIRequest review(const ChatDetails& details, const QString& account, bool approve) const;
    /// Whether this is the answer to a review of that request.
    bool confirms(const GroupJoinRequest& reviewed, bool approved) const;
};
BOOST_DESCRIBE_STRUCT(GroupJoinRequest, (), (id, conversationId, userId, user, status, note))
