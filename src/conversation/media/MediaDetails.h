#pragma once

#include <QString>
#include <optional>

struct MessagePart;

/// Minutes and seconds of a recording or video, when known.
std::optional<QString> durationLabel(const MessagePart& part);
/// What kind of file it is, how long and how large.
QString mediaDetails(const MessagePart& part);
