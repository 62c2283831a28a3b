#pragma once

#include "Task.h"

#include <QDateTime>

/// Waits until this date and time of day, even if the computer's clock is set in the meantime.
Task<> sleepUntil(QDateTime date);

/// Updates `today`, `localZone` and all running calls of `sleepUntil` after the clock or the time zone has
/// been set. Only tests have to call it themselves.
void notifyClockChanged();
