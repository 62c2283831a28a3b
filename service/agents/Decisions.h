#pragma once

#include "Records.h"

class Service;

namespace service {

/// The decision that a message asks for, or an empty object. It is either the whole content, or a part of an
/// ordinary text message.
QJsonObject decisionOf(const Message& message);
/// Stores the owner's answer in the message, and does what was approved.
void decide(Service& service, const Message& message, const QJsonObject& answer);

} // namespace service
