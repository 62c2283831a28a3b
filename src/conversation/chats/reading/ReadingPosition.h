#pragma once

#include "Json.h"

/// The scroll position in a chat: the first visible message, and its distance from the upper edge.
struct ReadingPosition {
    QString message;
    double inset = 0;
    bool operator==(const ReadingPosition&) const = default;
};
BOOST_DESCRIBE_STRUCT(ReadingPosition, (), (message, inset))
