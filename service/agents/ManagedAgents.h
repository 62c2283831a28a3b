#pragma once

#include "Service.h"

namespace service {

/// The caller's agent that the request's path names as {assistant}.
/// The agent of the caller that the request's path names by its account. Refuses any other.
const Account& agentOf(const Service& service, const Call& call);
const Account& assistantOf(const Service& service, const Call& call);
/// The agent as the assistant that it is to its owner.
QJsonObject assistant(Service& service, const Account& agent);

} // namespace service
