#pragma once

#include "APIRequest.h"
#include "Person.h"

#include <QDateTime>
#include <QUuid>
#include <vector>

/// An invitation to join a group, sent by one of its members.
struct ChatInvitation {
    struct Group {
        std::optional<QString> name;
        qint64 memberCount;
        bool operator==(const Group&) const = default;
        BOOST_DESCRIBE_CLASS(Group, (), (name, memberCount), (), ())
    };
    enum class Action { join, decline, withdraw };
    /// The status of an invitation for one of the two people, and the actions that are available to them.
    struct State {
        QString title;
        std::vector<Action> actions;
        bool operator==(const State&) const = default;
    };
    /// The response to accepting an invitation.
    struct Acceptance {
        QString conversationId;
        bool joined;
        /// Whether an admin has to approve the request to join.
        bool requested;
        bool operator==(const Acceptance&) const = default;
        BOOST_DESCRIBE_CLASS(Acceptance, (), (conversationId, joined, requested), (), ())
    };

    std::optional<QString> conversationId;
    QUuid id;
    Group group;
    Person inviter;
    Person invitee;
    /// "pending", "declined" or "accepted". With any other status, the invitation can't be used any more.
    QString status;
    /// For an accepted invitation: "joined", or "requested" while an admin has to approve it.
    std::optional<QString> outcome;
    std::optional<QString> createdAt;
    QString expiresAt;
    std::optional<bool> requiresApproval;

    bool operator==(const ChatInvitation&) const = default;

    static QString path(const QUuid& id);
    static APIRequest request(Action action, const QUuid& id);
    /// Requests the invitations that the account has sent for the chat `sentIn`, or those that it has
    /// received.
    static APIRequest list(const std::optional<QString>& sentIn);

    QString groupName() const;
    QString label(Action action) const;
    State state(const QString& viewer, const QDateTime& now) const;
    bool offers(Action action, const QString& viewer, const QDateTime& now) const;
    /// Returns the other person of a pending invitation, as shown in the list of invitations sent for the
    /// chat `sentIn`, or of received ones. Returns nothing if the invitation doesn't belong in that list.
    std::optional<Person> party(const QString& viewer, const std::optional<QString>& sentIn,
                                const QDateTime& now) const;

    /// Returns the id of the chat that was joined, or nothing if an admin has to approve it first. Throws if
    /// the response isn't about this invitation.
    std::optional<QString> joinedGroup(const Acceptance& acceptance) const;
    /// Returns the result of joining, based on the invitation as it was loaded afterwards. Throws if joining
    /// has failed.
    Acceptance proven(const ChatInvitation& fresh) const;
};
BOOST_DESCRIBE_STRUCT(ChatInvitation, (),
                      (conversationId, id, group, inviter, invitee, status, outcome, createdAt, expiresAt,
                       requiresApproval))

struct ChatInvitationPage {
    std::vector<ChatInvitation> items;
};
BOOST_DESCRIBE_STRUCT(ChatInvitationPage, (), (items))
