#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>

namespace service {

/// An invitation from a member to somebody who isn't their contact.
struct GroupInvitation {
    QString id;
    QString chat;
    QString inviter;
    QString invitee;
    /// "pending", "declined", "accepted" or "withdrawn"
    QString status = "pending";
    /// For an accepted invitation: "joined", or "requested" if an admin has to approve it first.
    std::optional<QString> outcome;
    QString created;
    QString expires;
    bool requiresApproval = false;
};
BOOST_DESCRIBE_STRUCT(GroupInvitation, (),
                      (id, chat, inviter, invitee, status, outcome, created, expires, requiresApproval))

/// A request to join a group, which an admin has to approve.
struct JoinRequest {
    QString id;
    QString chat;
    QString account;
    /// "pending", "approved" or "rejected"
    QString status = "pending";
    std::optional<QString> note;
    /// Missing in data of earlier versions.
    std::optional<QString> created;
};
BOOST_DESCRIBE_STRUCT(JoinRequest, (), (id, chat, account, status, note, created))

/// The link by which people join a group. Its id is the chat's.
struct GroupLink {
    QString id;
    QString code;
};
BOOST_DESCRIBE_STRUCT(GroupLink, (), (id, code))

/// An invitation for one person, who becomes a contact of its creator. Its id is the code in the link.
struct PersonalInvitation {
    QString id;
    QString creator;
    QString expires;
    std::optional<QString> claimedBy;
};
BOOST_DESCRIBE_STRUCT(PersonalInvitation, (), (id, creator, expires, claimedBy))

/// A complaint about a chat, a person or an agent, or feedback about the program.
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
