#pragma once

#include <QString>
#include <vector>

namespace service {

struct Line {
    /// Of the two who talk.
    bool isFirst;
    QString text;
    /// The conversation begins with this line.
    bool opens;
};

/// Two friends who work together, in at least so many lines. The same every time.
std::vector<Line> smallTalk(size_t least);

} // namespace service
