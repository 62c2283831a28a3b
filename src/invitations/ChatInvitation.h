#pragma once

#include "APIRequest.h"
#include "Person.h"

#include <QDateTime>
#include <QUuid>
#include <vector>

/// A member of a group invites somebody to join it.
struct ChatInvitation {
    struct Group {
        std::optional<QString> name;
        qint64 memberCount;
        bool operator==(const Group&) const = default;
        BOOST_DESCRIBE_CLASS(Group, (), (name, memberCount), (), ())
    };
    enum class Action { join, decline, withdraw };
    /// What it is to somebody at a time, and what they can do with it.
    struct State {
        QString title;
        std::vector<Action> actions;
        bool operator==(const State&) const = default;
    };
    /// The answer to those who join.
    struct Acceptance {
        QString conversationId;
        bool joined;
        /// An admin is asked first.
        bool requested;
        bool operator==(const Acceptance&) const = default;
        BOOST_DESCRIBE_CLASS(Acceptance, (), (conversationId, joined, requested), (), ())
    };

    std::optional<QString> conversationId;
    QUuid id;
    Group group;
    Person inviter;
    Person invitee;
    /// "pending", "declined" or "accepted"; any other one can no longer be used.
    QString status;
    /// Of an accepted one: "joined", or "requested" while an admin has to agree.
    std::optional<QString> outcome;
    std::optional<QString> createdAt;
    QString expiresAt;
    std::optional<bool> requiresApproval;

    bool operator==(const ChatInvitation&) const = default;

    static QString path(const QUuid& id);
    static APIRequest request(Action action, const QUuid& id);
    /// Those that the account has sent for a chat, or those that it has received.
    static APIRequest list(const std::optional<QString>& sentIn);

    QString groupName() const;
    QString label(Action action) const;
    State state(const QString& viewer, const QDateTime& now) const;
    bool offers(Action action, const QString& viewer, const QDateTime& now) const;
    /// The other side of it, in the list of a chat's sent ones or in that of the received ones. None when it
    /// doesn't belong there.
    std::optional<Person> party(const QString& viewer, const std::optional<QString>& sentIn,
                                const QDateTime& now) const;

    /// The chat that was joined; none while an admin has to agree. Throws when it is no answer to this one.
    std::optional<QString> joinedGroup(const Acceptance& acceptance) const;
    /// What came of joining, as the service tells it afterwards. Throws when it came to nothing.
    Acceptance proven(const ChatInvitation& fresh) const;
};
BOOST_DESCRIBE_STRUCT(ChatInvitation, (),
                      (conversationId, id, group, inviter, invitee, status, outcome, createdAt, expiresAt,
                       requiresApproval))

struct ChatInvitationPage {
    std::vector<ChatInvitation> items;
};
BOOST_DESCRIBE_STRUCT(ChatInvitationPage, (), (items))
