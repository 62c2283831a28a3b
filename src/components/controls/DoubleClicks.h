#pragma once

/// Only lets the second click of a double click reach the items that the first one has reached, and only if
/// their text is still the same. Otherwise, it could press something that has just appeared under the mouse.
void keepDoubleClicksOnOneTarget();
