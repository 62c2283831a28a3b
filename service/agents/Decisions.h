#pragma once

#include "Records.h"

class Service;

namespace service {

/// What an agent asks its owner: in the content itself, or beside the text of an ordinary message. Empty when
/// the message asks nothing.
QJsonObject decisionOf(const Message& message);
/// The owner has answered, in the form that the message's decision keeps.
void decide(Service& service, const Message& message, const QJsonObject& answer);

} // namespace service
