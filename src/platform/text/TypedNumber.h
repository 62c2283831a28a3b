#pragma once

#include <QString>

/// What was typed or pasted into a field for digits, with those that every computer knows: "٤٢", "४२" and
/// "４２" are "42". The signs that turn a text's direction, which other programs copy along with phone
/// numbers, are gone.
QString typedNumber(const QString& text);
