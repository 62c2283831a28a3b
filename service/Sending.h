#pragma once

#include "Service.h"

namespace service {

/// Throws a `Refusal` if this member may not post in the chat.
void requirePosting(const Service& service, const Chat& chat, const QString& account);

} // namespace service
