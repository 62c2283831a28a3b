#pragma once

#include "MacSession.h"
#include "PeopleCallICEServer.h"

/// The servers by which the two ends of a call find each other. None when the service does not name them
/// within three seconds: many calls do without.
Task<std::vector<PeopleCallICEServer>> iceServers(MacSession session);
