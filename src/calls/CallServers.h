#pragma once

#include "PeopleCallICEServer.h"
#include "Session.h"

/// Returns the ICE servers, which help the two sides of a call to connect. Returns none if the service
/// doesn't respond within three seconds, because many calls don't need them.
Task<std::vector<PeopleCallICEServer>> iceServers(Session session);
