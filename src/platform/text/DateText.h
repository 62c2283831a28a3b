#pragma once

#include "Today.h"

#include <QLocale>

/// Replaces "j" in a Unicode skeleton by the letter for a 12-hour or 24-hour clock, as the person prefers.
QByteArray withHours(const char* fields);

/// Formats a date or time for the locale. `fields` is a Unicode skeleton: "jmm" for the time of day, "yMMMd"
/// for a date with an abbreviated month, or "EEE" for a weekday.
QString dateText(const QDateTime& date, const char* fields, const QTimeZone& zone = localZone(),
                 const QLocale& locale = QLocale());

/// The fields of a complete date and time, with the weekday and the seconds.
constexpr char wholeDate[] = "yMMMMEEEEdjmmss";
