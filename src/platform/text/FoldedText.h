#pragma once

#include <QString>

/// Without differences of case, accents and width, in any script and for readers of any language.
QString foldedForSearch(const QString& text);
