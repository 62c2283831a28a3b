#pragma once

#include "PeopleCallICEServer.h"

#include <QByteArray>

/// As GStreamer wants to have them. What can't be used is left out.
struct ServerAddresses {
    explicit ServerAddresses(const std::vector<PeopleCallICEServer>& servers);

    /// Tells this side how others see it: there can be only one. Empty for none.
    QByteArray finder;
    /// They pass on what can't go the direct way.
    std::vector<QByteArray> relays;
};
