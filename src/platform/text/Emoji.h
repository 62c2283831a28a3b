#pragma once

#include <QString>

/// Whether a text is one emoji, however many signs it is made of. Some programs write it as two.
bool isEmoji(const QString& text);
