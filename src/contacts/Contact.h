#pragma once

#include "Person.h"

#include <vector>

struct APIRequest;

/// An entry in the lists of contacts: a person or an agent.
struct Contact {
    Person person;
    std::optional<Person> vyn;
    std::optional<Person> creator;

    const QString& id() const { return person.id; }
    bool operator==(const Contact&) const = default;
};
BOOST_DESCRIBE_STRUCT(Contact, (), (person, vyn, creator))

/// A contact request, received or sent. `contact` is always the other person.
struct ContactRequest {
    QString id;
    /// The id that is needed to answer or withdraw the request.
    std::optional<QString> requestId;
    Contact contact;
    std::optional<Person> introducedBy;
    QString kind;
    std::optional<QString> occurredAt;

    bool operator==(const ContactRequest&) const = default;

    /// For example, "Introduced by Maya".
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

/// What the user can do with a person in the lists, or with their contact request.
enum class ContactAction { remove, block, unblock, add, accept, decline, cancel };

/// The text of the action's button.
QString titleOf(ContactAction action);
/// `accept`, `decline` and `cancel` need the person's request, and throw without a valid one.
APIRequest requestFor(ContactAction action, const Person& person,
                      const std::optional<ContactRequest>& request = {});
