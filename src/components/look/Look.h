#pragma once

#include <QString>

/// Draws emoji in colour.
inline const QString emojiFamily = QStringLiteral("Noto Color Emoji");

/// Gives the application the program's typeface and its smoothing. Call it once, before the first view.
void applyTypeface();
