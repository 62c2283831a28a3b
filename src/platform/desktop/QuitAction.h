#pragma once

/// Exports an action to quit the program. Without it, "Quit" in GNOME's dock only closes the windows, and the
/// program keeps running. Call this once, before the first window is created.
void exportQuitAction();
