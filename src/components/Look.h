#pragma once

/// Gives the application the program's typeface and its smoothing. Call it once, before the first view.
void applyTypeface();
