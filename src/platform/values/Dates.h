#pragma once

#include <QDateTime>
#include <optional>

/// Reads a date, time and zone as ISO 8601 writes them, with or without a fraction of the second:
/// 2025-01-31T09:30:00.125Z. None for any other text.
std::optional<QDateTime> dateFromIso(QStringView text);
