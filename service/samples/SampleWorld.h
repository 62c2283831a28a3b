#pragma once

#include <QString>

class Service;

namespace service {

/// Fills an empty service with people, agents and their chats, as they look at this moment, and brings it to
/// life.
void populate(Service& service);
/// Whether this is somebody of the sample world, and nobody who signs in.
bool isPlayed(const Service& service, const QString& account);

} // namespace service
