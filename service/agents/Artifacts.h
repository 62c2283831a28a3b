#pragma once

#include "Api.h"

class Service;

namespace service {

/// Posts an action that somebody has chosen on a page, as a message in its chat.
QJsonValue submitAction(Service& service, const Call& call);

} // namespace service
