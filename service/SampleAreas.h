#pragma once

class Service;

namespace service {

// Each fills one area of an empty service, in this order.
void makeSamplePeople(Service& service);
void makeSampleAgents(Service& service);
void makeSampleChats(Service& service);

} // namespace service
