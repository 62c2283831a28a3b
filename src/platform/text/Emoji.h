#pragma once

#include <QString>

/// Whether a text is a single emoji, even if it consists of several code points. Also accepts up to four
/// emoji in a row, because some programs omit the joiners between the parts of one.
bool isEmoji(const QString& text);
