#pragma once

/// Wayland's desktops tell what is selected elsewhere only to the window that has the keyboard, a moment
/// after it got that. So the middle click that brings a window forward waits, and then pastes what the person
/// has selected. Call it once, before the first view.
void waitForSelections();
