#pragma once

/// Whether the desktop is a Wayland one. There no program sees the screen by itself or keys that are typed
/// elsewhere, not even by way of X11, through which this one draws its windows.
bool isWaylandDesktop();
