#pragma once

#include "PeopleCallICEServer.h"

#include <QByteArray>

/// The addresses of servers in GStreamer's format. Unsupported ones are left out.
struct ServerAddresses {
    explicit ServerAddresses(const std::vector<PeopleCallICEServer>& servers);

    /// The STUN server, which reports this side's public address. GStreamer only supports one. May be empty.
    QByteArray finder;
    /// The TURN servers, which relay data if there is no direct connection.
    std::vector<QByteArray> relays;
};
