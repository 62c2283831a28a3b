#pragma once

#include <QDateTime>
#include <QTimeZone>

/// A moment of this day, to tell dates from. A binding that asks follows by itself: at midnight, after a
/// journey to another time zone, and when the computer's clock is set.
QDateTime today();

/// That of this computer. Bindings follow it, too.
QTimeZone localZone();

/// Looks which day and time zone it is. From then on `dateWasSet` is called whenever they may have changed.
void renewToday();
