#pragma once

#include "World.h"

namespace service {

/// Whether the file's owner lets this account have it.
bool isInvited(const World& world, const Media& media, const Account& account);
/// For whoever has the link of a public file or of an invitation; null for everybody else.
const Media* sharedFile(const World& world, const QString& id, const QString& invitation);

} // namespace service
