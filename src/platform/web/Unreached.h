#pragma once

#include <exception>

/// The request has got to nobody: the same one may work later.
bool isUnreached(const std::exception& failure);
