#pragma once

#include <QString>
#include <optional>

struct MessagePart;

/// The duration of a recording or video in minutes and seconds, if it is known.
std::optional<QString> durationLabel(const MessagePart& part);
/// The kind of the file, its duration and its size.
QString mediaDetails(const MessagePart& part);
