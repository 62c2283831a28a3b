#pragma once

#include <QDateTime>
#include <QTimeZone>

/// A moment of the current day, for comparing other dates with it. Bindings that read it are updated at
/// midnight, when the time zone changes, and when the computer's clock is set.
QDateTime today();

/// The time zone of this computer. Bindings that read it are updated when it changes.
QTimeZone localZone();

/// Updates the current day and time zone. After the first call, `notifyClockChanged` is called whenever they
/// may have changed.
void updateToday();
