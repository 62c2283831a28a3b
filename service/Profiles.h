#pragma once

#include "World.h"

namespace service {

/// Throws a `Refusal` if the account can't have this name or username.
void checkNames(const World& world, const Account& account, const std::optional<QString>& name,
                const std::optional<QString>& username);

} // namespace service
