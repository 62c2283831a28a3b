#pragma once

#include "Json.h"

/// Where somebody reads in a chat: a message, and how far below the upper edge it begins.
struct ReadingPosition {
    QString message;
    double inset = 0;
    bool operator==(const ReadingPosition&) const = default;
};
BOOST_DESCRIBE_STRUCT(ReadingPosition, (), (message, inset))
