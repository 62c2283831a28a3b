#pragma once

class Service;

namespace service {

struct Automation;

/// Adds an automation, and calculates its next run.
const Automation& schedule(Service& service, Automation automation);
void runDueAutomations(Service& service);

} // namespace service
