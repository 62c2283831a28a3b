#pragma once

#include "Service.h"

namespace service {

/// These return the caller's agent that the path of the request refers to: {agent} is the id of its account,
/// and {assistant} the id that it has as an assistant. They throw a `Refusal` if there is none.
const Account& agentOf(const Service& service, const Call& call);
const Account& assistantOf(const Service& service, const Call& call);
/// Describes an agent for its owner, as the list of assistants does.
QJsonObject assistant(Service& service, const Account& agent);

} // namespace service
