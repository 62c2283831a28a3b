#pragma once

#include "Api.h"

namespace service {

/// Keeps the file that somebody has uploaded. Pictures get their size in pixels.
const Media& keepFile(World& world, const Call& call);

} // namespace service
