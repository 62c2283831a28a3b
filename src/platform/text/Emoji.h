#pragma once

#include <QString>

/// Whether a text is a single emoji, even if it consists of several code points.
bool isEmoji(const QString& text);
