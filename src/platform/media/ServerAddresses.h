#pragma once

#include "PeerElements.h"
#include "PeopleCallICEServer.h"

/// As GStreamer wants to have them. What can't be used is left out.
PeerElements::Servers serverAddresses(const std::vector<PeopleCallICEServer>& servers);
