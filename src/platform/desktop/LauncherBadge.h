#pragma once

/// Shows a number on the program's icon in the desktop's launcher, if it supports that. 0 removes the number.
void setLauncherBadge(int number);
