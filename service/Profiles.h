#pragma once

#include "World.h"

namespace service {

/// Refuses a name or username that this account can't have.
void checkNames(const World& world, const Account& account, const std::optional<QString>& name,
                const std::optional<QString>& username);

} // namespace service
