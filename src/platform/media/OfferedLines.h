#pragma once

#include <QString>
#include <vector>

/// What the lines of a description are for, in their order, and the numbers that it gives our codecs there.
struct OfferedLine {
    enum Kind { Sound, Pictures, Other };
    Kind kind = Other;
    int payload = -1;
    bool operator==(const OfferedLine&) const = default;
};
std::vector<OfferedLine> offeredLines(const QString& description);
