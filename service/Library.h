#pragma once

#include "World.h"

namespace service {

/// Whether the file's owner lets this account have it.
bool isInvited(const World& world, const Media& media, const Account& account);

} // namespace service
