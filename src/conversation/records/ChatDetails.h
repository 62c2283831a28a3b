#pragma once

#include "GroupOwnershipTransfer.h"
#include "Person.h"

#include <vector>

struct Chat;

/// A conversation with its members and, for a group, its settings.
struct ChatDetails {
    struct Member {
        QString userId;
        std::optional<bool> muteNotifications;
        std::optional<bool> sendReadReceipts;
        /// "owner", "admin", "creator" or "member".
        QString role;
        std::optional<Person> user;
        bool operator==(const Member&) const = default;
    };
    /// The settings of a group.
    struct Details {
        std::optional<QString> name;
        std::optional<QString> description;
        std::optional<bool> membersCanMentionAll;
        std::optional<QString> announcementText;
        std::optional<QString> ownerId;
        std::optional<GroupOwnershipTransfer> ownershipTransfer;
        std::optional<bool> onlyAdminsCanAdd;
        std::optional<bool> onlyAdminsCanSend;
        /// "open_qr", "approval_required" or "invite_disabled".
        std::optional<QString> joinPolicy;
        bool operator==(const Details&) const = default;
    };

    std::optional<QString> historyMembershipId;
    std::optional<qint64> historyClearedSeq;
    std::optional<qint64> latestSequenceId;
    std::optional<QString> type;
    std::optional<QString> assistantId;
    std::optional<bool> isAssistantOwnConversation;
    QString id;
    std::optional<std::vector<Member>> members;
    std::optional<Details> metadata;

    bool operator==(const ChatDetails&) const = default;

    const Member* member(const QString& user) const;
    /// The user's own agent, if this is the direct chat with it.
    std::optional<Person> vyn(const Chat& chat, const QString& account) const;
    /// The agent's id, which differs from the id of its account.
    std::optional<QString> assistant(const Chat& chat) const;
    /// The other person in a direct chat. Returns nothing for agents.
    std::optional<Person> otherPerson(const QString& account) const;
    /// Whether this user may change the group and its members.
    bool managesGroup(const QString& user) const;
    bool maySend(const QString& user) const;
    bool mayAdd(const QString& user) const;
    /// The offer to make another member the owner. Returns nothing if this user isn't a member.
    std::optional<GroupOwnershipTransfer> pendingTransfer(const QString& user) const;
    bool canTransfer(const QString& from, const QString& to) const;
    /// Whether this user may mention everyone.
    bool allowsEveryone(const QString& userID) const;
};
BOOST_DESCRIBE_STRUCT(ChatDetails::Member, (), (userId, muteNotifications, sendReadReceipts, role, user))
BOOST_DESCRIBE_STRUCT(ChatDetails::Details, (),
                      (name, description, membersCanMentionAll, announcementText, ownerId, ownershipTransfer,
                       onlyAdminsCanAdd, onlyAdminsCanSend, joinPolicy))
BOOST_DESCRIBE_STRUCT(ChatDetails, (),
                      (historyMembershipId, historyClearedSeq, latestSequenceId, type, assistantId,
                       isAssistantOwnConversation, id, members, metadata))
