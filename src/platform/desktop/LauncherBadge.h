#pragma once

/// Shows a number on the program's icon in the desktop's launcher, where that can; none or less takes it
/// away.
void setLauncherBadge(int number);
