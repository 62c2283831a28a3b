#pragma once

class Service;

namespace service {

/// Fills an empty service with people, agents and their chats, as they look at this moment, and brings it to
/// life.
void populate(Service& service);

} // namespace service
