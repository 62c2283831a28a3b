#pragma once

#include "Today.h"

#include <QLocale>

/// The fields of a Unicode skeleton, with "j" for the hours as this person counts them.
QByteArray withHours(const char* fields);

/// A date or time with the given fields, in the order and with the signs of the locale. The fields are those
/// of a Unicode skeleton: "jmm" for the time of day, "yMMMd" for a date with an abbreviated month, "EEE" for
/// a weekday.
QString dateText(const QDateTime& date, const char* fields, const QTimeZone& zone = localZone(),
                 const QLocale& locale = QLocale());

/// The fields of a date and time that leave nothing open.
constexpr char wholeDate[] = "yMMMMEEEEdjmmss";
