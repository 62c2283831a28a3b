#pragma once

#include "Api.h"

class Service;

namespace service {

/// Takes an action that somebody chose on a page, as a message of its chat.
QJsonValue submitAction(Service& service, const Call& call);

} // namespace service
