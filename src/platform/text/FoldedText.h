#pragma once

#include <QString>

/// Returns a text for comparisons in searches. It doesn't distinguish case, accents, width, the digits of
/// different scripts, and characters that depend on the keyboard, such as "’" and "'".
QString foldedForSearch(const QString& text);
