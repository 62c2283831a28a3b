#pragma once

#include <QString>

/// The font that draws emoji in colour.
inline const QString emojiFamily = QStringLiteral("Noto Color Emoji");

/// Sets the application's font and how it is rendered. Call this once, before the first view is created.
void applyTypeface();
