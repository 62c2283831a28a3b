#pragma once

#include "APIRequest.h"
#include "Person.h"
#include "Session.h"

#include <QUuid>

struct ChatDetails;
struct ChatEvent;

/// A request to join a group. The group's admins decide about it.
struct GroupJoinRequest {
    QUuid id;
    QString conversationId;
    QString userId;
    std::optional<Person> user;
    /// "pending", "approved" or "rejected".
    QString status;
    std::optional<QString> note;
    bool operator==(const GroupJoinRequest&) const = default;

    /// Loads the pending requests.
    static Task<std::vector<GroupJoinRequest>> load(Session session, QString conversationId);
    /// Returns whether the requests of any group may have changed. There is no event for them, but admins get
    /// a notification, which is removed once another admin has decided.
    static bool mayChange(const ChatEvent& event);

    /// Without an applicant, the request can't be reviewed.
    std::optional<Person> applicant() const;
    /// Throws a `NetworkError` if the account may not review the request.
    APIRequest review(const ChatDetails& details, const QString& account, bool approve) const;
    /// Returns whether this is the service's response to the review of that request.
    bool confirms(const GroupJoinRequest& reviewed, bool approved) const;
};
BOOST_DESCRIBE_STRUCT(GroupJoinRequest, (), (id, conversationId, userId, user, status, note))
