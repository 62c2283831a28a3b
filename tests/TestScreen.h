#pragma once

#include <QtGlobal>

/// Simulates that the user changes the scale of the screen while the program runs.
void scaleScreen(qreal factor);
