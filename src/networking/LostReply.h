#pragma once

#include "Task.h"

#include <functional>

/// Whether the request may have been processed although no response has arrived.
bool isReplyLost(const std::exception& failure);
/// Whether the response was lost or the service can't be reached. The same request may work later.
bool isOutage(const std::exception& failure);

/// Changes something at the service. If the response is lost, `holds` asks the service whether the change was
/// made. The error is only thrown if it wasn't, or if `holds` fails, too.
Task<> changeAndVerify(std::function<Task<>()> change, std::function<Task<bool>()> holds);
