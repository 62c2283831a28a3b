#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>

namespace service {

/// A member invites somebody who is no contact of theirs.
struct GroupInvitation {
    QString id;
    QString chat;
    QString inviter;
    QString invitee;
    /// "pending", "declined" or "accepted"
    QString status = "pending";
    /// Of an accepted one: "joined", or "requested" when an admin is asked first.
    std::optional<QString> outcome;
    QString created;
    QString expires;
    bool requiresApproval = false;
};
BOOST_DESCRIBE_STRUCT(GroupInvitation, (),
                      (id, chat, inviter, invitee, status, outcome, created, expires, requiresApproval))

/// Somebody wants to join and waits for an admin.
struct JoinRequest {
    QString id;
    QString chat;
    QString account;
    /// "pending", "approved" or "rejected"
    QString status = "pending";
    std::optional<QString> note;
};
BOOST_DESCRIBE_STRUCT(JoinRequest, (), (id, chat, account, status, note))

/// The link by which people join a group. Its id is the chat's.
struct GroupLink {
    QString id;
    QString code;
};
BOOST_DESCRIBE_STRUCT(GroupLink, (), (id, code))

/// Lets one person in, who becomes a contact of its creator. Its id is the code.
struct PersonalInvitation {
    QString id;
    QString creator;
    QString expires;
    std::optional<QString> claimedBy;
};
BOOST_DESCRIBE_STRUCT(PersonalInvitation, (), (id, creator, expires, claimedBy))

/// Somebody finds a chat, a person or the program itself worth a word.
struct Report {
    QString id;
    QString reporter;
    /// "conversation", "user", "agent" or "feedback"
    QString kind;
    QString target;
    QString reason;
    QString detail;
};
BOOST_DESCRIBE_STRUCT(Report, (), (id, reporter, kind, target, reason, detail))

} // namespace service
