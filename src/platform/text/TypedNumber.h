#pragma once

#include <QString>

/// Returns what was typed or pasted into a field for digits, in ASCII: "٤٢", "४२" and "４２" become "42".
/// Removes marks for the direction of text, which other programs copy along with phone numbers.
QString typedNumber(const QString& text);
