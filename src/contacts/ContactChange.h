#pragma once

#include "Contact.h"
#include "MacSession.h"

/// Asks somebody to become a contact. True when they are one at once.
Task<bool> addContact(MacSession session, Person person);
/// Any other action; those on a request need it.
Task<> changeContact(MacSession session, ContactAction action, Person person,
                     std::optional<ContactRequest> request = {});
