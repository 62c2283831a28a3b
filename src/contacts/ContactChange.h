#pragma once

#include "Contact.h"
#include "Session.h"

/// Asks somebody to become a contact. True when they are one at once.
Task<bool> addContact(Session session, Person person);
/// Any other action; those on a request need it.
Task<> changeContact(Session session, ContactAction action, Person person,
                     std::optional<ContactRequest> request = {});
