#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

namespace service {

/// What an account has set for another one. The opposite direction is a separate record.
struct Relation {
    /// `relationId` of the two.
    QString id;
    QString account;
    QString other;
    bool isContact = false;
    bool blocked = false;
    QString sharingLevel = "basics";
    bool starred = false;
    bool messagesOnly = false;
    bool hideMyPosts = false;
    bool hideTheirPosts = false;
};
BOOST_DESCRIBE_STRUCT(Relation, (),
                      (id, account, other, isContact, blocked, sharingLevel, starred, messagesOnly,
                       hideMyPosts, hideTheirPosts))

inline QString relationId(const QString& account, const QString& other) {
    return account + ' ' + other;
}

/// Private notes about another account.
struct PrivateNotes {
    /// `relationId` of the two.
    QString id;
    std::optional<QString> nickname;
    std::vector<QString> phoneNumbers;
    std::vector<QString> tags;
    std::optional<QString> notes;
    std::vector<QString> photoMediaIds;
};
BOOST_DESCRIBE_STRUCT(PrivateNotes, (), (id, nickname, phoneNumbers, tags, notes, photoMediaIds))

/// A request to become a contact. It is deleted if one of the two blocks the other.
struct ContactRequest {
    QString id;
    QString source;
    QString target;
    /// The person who asks, for themselves or for their agent.
    QString requester;
    std::optional<QString> introducedBy;
    QString occurred;
    /// "asked", "approved", "declined" or "withdrawn"
    QString state = "asked";
    int version = 1;

    bool isOpen() const { return state == "asked"; }
};
BOOST_DESCRIBE_STRUCT(ContactRequest, (),
                      (id, source, target, requester, introducedBy, occurred, state, version))

/// Who can find an account, and the link for adding it as a contact. Its id is that of the account.
struct Discovery {
    QString id;
    /// 0: nobody, 1: everyone, 2: contacts
    int visibility = 1;
    bool byPhone = true;
    /// The last part of the contact link.
    QString code;
};
BOOST_DESCRIBE_STRUCT(Discovery, (), (id, visibility, byPhone, code))

} // namespace service
