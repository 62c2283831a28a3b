#pragma once

/// Whether this is a Wayland desktop. There, programs can neither grab the screen nor watch keys that are
/// typed in other windows, not even through X11, which this program uses.
bool isWaylandDesktop();
