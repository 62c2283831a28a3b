#pragma once

/// Whoever presses has aimed at what lay under the mouse a moment ago. A press does nothing on a button that
/// has only just slid there, such as the next row of a list that moves. Call it once, before the first view.
void keepPressesToTheirAim();
