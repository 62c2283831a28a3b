#pragma once

#include "Service.h"

namespace service {

/// Refuses a member who may only read there.
void requirePosting(const Service& service, const Chat& chat, const QString& account);

} // namespace service
