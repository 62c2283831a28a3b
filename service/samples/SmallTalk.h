#pragma once

#include <QString>
#include <vector>

namespace service {

struct Line {
    /// Whether the first of the two people says this.
    bool isFirst;
    QString text;
    /// Whether this line begins a conversation.
    bool startsConversation;
};

/// Generates a chat between two friends who work together. It has at least this many lines, and is always the
/// same.
std::vector<Line> smallTalk(size_t minimum);

} // namespace service
