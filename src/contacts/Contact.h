#pragma once

#include "Person.h"

#include <vector>

struct APIRequest;

/// One entry of the directory.
struct Contact {
    Person person;
    std::optional<Person> vyn;
    std::optional<Person> creator;

    const QString& id() const { return person.id; }
    bool operator==(const Contact&) const = default;
};
BOOST_DESCRIBE_STRUCT(Contact, (), (person, vyn, creator))

/// Somebody wants to become a contact: the other one when it was received, the user when it was sent.
struct ContactRequest {
    QString id;
    /// Under which it is answered or withdrawn.
    std::optional<QString> requestId;
    Contact contact;
    std::optional<Person> introducedBy;
    QString kind;
    std::optional<QString> occurredAt;

    bool operator==(const ContactRequest&) const = default;

    /// "Introduced by Maya"
    QString summary() const;
    bool isIntroduction() const { return kind == u"introduction"; }
};
BOOST_DESCRIBE_STRUCT(ContactRequest, (), (id, requestId, contact, introducedBy, kind, occurredAt))

template <class Item>
struct ContactPage {
    std::vector<Item> items;
    bool hasMore;

    BOOST_DESCRIBE_CLASS(ContactPage, (), (items, hasMore), (), ())
};

/// What the user can do to somebody of the directory, or to their request.
enum class ContactAction { remove, block, unblock, add, accept, decline, cancel };

/// What its button says.
QString titleOf(ContactAction action);
/// The last three need the person's request, and throw without one that can be answered.
APIRequest requestFor(ContactAction action, const Person& person,
                      const std::optional<ContactRequest>& request = {});
