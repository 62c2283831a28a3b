#pragma once

#include <QDateTime>
#include <QLocale>

/// Returns how long ago a date was, in the largest possible unit: "12 min. ago". Returns "now" for less than
/// a minute, and for dates in the future, which come from clocks that are fast.
QString timeAgo(const QDateTime& date, const QDateTime& now, const QLocale& locale = QLocale());
