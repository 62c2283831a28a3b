#pragma once

#include "World.h"

namespace service {

/// Whether the owner has shared the file with this account.
bool isInvited(const World& world, const Media& media, const Account& account);
/// Returns the file if it is public or the invitation is valid, otherwise null.
const Media* sharedFile(const World& world, const QString& id, const QString& invitation);

} // namespace service
