#pragma once

#include "Task.h"

#include <functional>

/// The service may have done what it was asked for, but its answer has not come.
bool isAnswerLost(const std::exception& failure);
/// That, or the service can't be reached at all: the same request may work later.
bool isOutage(const std::exception& failure);

/// Changes something at the service. When the answer is lost, the service is asked whether the change holds
/// all the same; what went wrong is only told when it doesn't, or when that can't be found out either.
Task<> changeSurely(std::function<Task<>()> change, std::function<Task<bool>()> holds);
