#pragma once

#include "APIRequest.h"

#include <QDateTime>

/// The link by which others come to the service, or into a group.
struct InviteLink {
    /// What is copied, and what the QR code holds.
    QString address;
    QString code;
    /// It works until then; none for ever.
    std::optional<QDateTime> expires;
    QString explanation;

    bool operator==(const InviteLink&) const = default;
    bool worksAt(const QDateTime& now) const { return !expires || *expires > now; }

    /// Lets one person join the service.
    struct Personal {
        QString code;
        std::optional<QString> creatorId;
        bool isValid;
        std::optional<QString> targetEmail;
        std::optional<QString> note;
        std::optional<QString> expiresAt;
        BOOST_DESCRIBE_CLASS(Personal, (), (code, creatorId, isValid, targetEmail, note, expiresAt), (), ())

        /// None when it can't be handed to just anybody by this account.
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

        /// None while nobody can join by a link. It may have expired. Throws when it is no answer about this
        /// chat.
        std::optional<InviteLink> link(const QString& chat) const;
    };

    static APIRequest personal();
    /// Uses up one of the account's invitations.
    static APIRequest newPersonal();
    static APIRequest ofGroup(const QString& chat);
    /// The old link and its code then stop working.
    static APIRequest renewed(const QString& chat);
};
