#pragma once

class Service;

namespace service {

struct Automation;

/// Adds it with its next run.
const Automation& schedule(Service& service, Automation automation);
/// Has agents do what they are to do by now.
void runDueAutomations(Service& service);

} // namespace service
