#pragma once

#include <exception>

/// The request has got to nobody: the same one may work later.
bool isUnreached(const std::exception& failure);
/// No answer has come, or only a part of it. Whether the request was handled nobody knows.
bool isBrokenOff(const std::exception& failure);
