#pragma once

#include <QtGlobal>

/// As when the person wants everything on the screen larger, while the program runs.
void scaleScreen(qreal factor);
