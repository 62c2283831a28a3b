#pragma once

#include "APIRequest.h"

#include <QDateTime>
#include <boost/describe.hpp>

/// A link that invites others to the service or to a group.
struct InviteLink {
    /// The link that is copied, and the one in the QR code.
    QString address;
    QString code;
    /// When the link expires; absent if it never does.
    std::optional<QDateTime> expires;
    QString explanation;

    bool operator==(const InviteLink&) const = default;
    bool isValidAt(const QDateTime& now) const { return !expires || *expires > now; }

    /// An invitation for one person to join the service.
    struct Personal {
        QString code;
        std::optional<QString> creatorId;
        bool isValid;
        std::optional<QString> targetEmail;
        std::optional<QString> note;
        std::optional<QString> expiresAt;
        BOOST_DESCRIBE_CLASS(Personal, (), (code, creatorId, isValid, targetEmail, note, expiresAt), (), ())

        /// Returns nothing if the invitation has expired, isn't from this account, or is meant for a certain
        /// person.
        std::optional<InviteLink> link(const QString& account, const QDateTime& now) const;
    };
    struct Group {
        QString conversationId;
        std::optional<QString> inviteCode;
        std::optional<QString> inviteCodeExpiresAt;
        bool invitesEnabled;
        /// "open_qr", "approval_required" or "invite_disabled".
        QString joinPolicy;
        BOOST_DESCRIBE_CLASS(Group, (),
                             (conversationId, inviteCode, inviteCodeExpiresAt, invitesEnabled, joinPolicy),
                             (), ())

        /// Returns the link even if it has expired, or nothing if nobody can join by a link. Throws if this
        /// isn't a valid response about the chat.
        std::optional<InviteLink> link(const QString& chat) const;
    };

    static APIRequest personal();
    /// Creates a personal invitation, which uses up one of the account's invitations.
    static APIRequest newPersonal();
    static APIRequest ofGroup(const QString& chat);
    /// Replaces the link of the group. The old link and its QR code stop working.
    static APIRequest renewed(const QString& chat);
};
