#pragma once

#include "Contact.h"
#include "Session.h"

/// Sends a contact request. Returns whether the person became a contact immediately.
Task<bool> addContact(Session session, Person person);
/// Performs any other action. `request` is needed to answer or withdraw a request.
Task<> changeContact(Session session, ContactAction action, Person person,
                     std::optional<ContactRequest> request = {});
