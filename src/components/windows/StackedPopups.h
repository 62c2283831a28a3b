#pragma once

/// Lets the mouse wheel scroll a popup that was opened from another one, such as a menu over a sheet. Call
/// this once, before the first view is created and before other event filters are installed.
void scrollStackedPopups();
