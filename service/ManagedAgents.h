#pragma once

#include "Service.h"

namespace service {

/// The caller's agent that the request's path names as {assistant}.
const Account& assistantOf(const Service& service, const Call& call);
/// The agent as the assistant that it is to its owner.
QJsonObject assistant(Service& service, const Account& agent);

} // namespace service
