#pragma once

#include <QDateTime>
#include <optional>

/// Parses a date and time with a time zone in the format of ISO 8601, such as 2025-01-31T09:30:00.125Z. The
/// fraction of the second is optional. Returns nothing for other texts.
std::optional<QDateTime> dateFromIso(QStringView text);
