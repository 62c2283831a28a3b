#pragma once

#include <QString>

class Service;

namespace service {

/// Fills an empty service with people, agents and chats, with times relative to now. Also lets the people and
/// agents respond.
void populate(Service& service);
/// Whether the service plays this person or agent, because nobody is signed in to the person's account.
bool isPlayed(const Service& service, const QString& account);

} // namespace service
