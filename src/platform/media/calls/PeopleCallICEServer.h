#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A STUN or TURN server, which helps the two ends of a call to find each other, or relays their data.
struct PeopleCallICEServer {
    std::vector<QString> urls;
    std::optional<QString> username;
    std::optional<QString> credential;
    bool operator==(const PeopleCallICEServer&) const = default;
};
BOOST_DESCRIBE_STRUCT(PeopleCallICEServer, (), (urls, username, credential))
