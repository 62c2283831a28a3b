#pragma once

#include <QDateTime>
#include <QLocale>

/// How long ago that was, in its largest unit: "12 min. ago". What is less than a minute old is "now", and so
/// is what a clock that runs ahead has dated.
QString timeAgo(const QDateTime& date, const QDateTime& now, const QLocale& locale = QLocale());
