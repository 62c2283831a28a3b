#pragma once

#include <QString>

/// Returns a text for comparisons in searches, without differences in case, accents and width, in any script.
QString foldedForSearch(const QString& text);
