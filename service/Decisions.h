#pragma once

#include "Records.h"

namespace service {

/// What an agent asks its owner: in the content itself, or beside the text of an ordinary message. Empty when
/// the message asks nothing.
QJsonObject decisionOf(const Message& message);

} // namespace service
