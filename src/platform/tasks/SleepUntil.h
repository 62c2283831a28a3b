#pragma once

#include "Task.h"

#include <QDateTime>

/// Waits for a date and time of day, however the computer's clock is set meanwhile.
Task<> sleepUntil(QDateTime date);

/// Tells those who wait or show dates that the clock or the time zone was set. Needed only where a test sets
/// it.
void dateWasSet();
