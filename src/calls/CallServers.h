#pragma once

#include "PeopleCallICEServer.h"
#include "Session.h"

/// The servers by which the two ends of a call find each other. None when the service does not name them
/// within three seconds: many calls do without.
Task<std::vector<PeopleCallICEServer>> iceServers(Session session);
