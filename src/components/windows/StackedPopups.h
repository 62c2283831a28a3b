#pragma once

/// Lets the mouse wheel scroll a popup that was opened from another one, such as a menu over a sheet.
void scrollStackedPopups();
