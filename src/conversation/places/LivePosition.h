#pragma once

#include "Json.h"

/// The live location that a person shares with a chat.
struct LivePosition {
    QString userId;
    QString shareId;
    double latitude;
    double longitude;
    QString takenAt;
    std::optional<double> horizontalAccuracyMeters;
    std::optional<bool> isApproximate;
    /// Counted from the time of the request.
    qint64 expiresInSeconds;

    bool operator==(const LivePosition&) const = default;

    bool valid() const;
    bool approximate() const;
};
BOOST_DESCRIBE_STRUCT(LivePosition, (),
                      (userId, shareId, latitude, longitude, takenAt, horizontalAccuracyMeters, isApproximate,
                       expiresInSeconds))
