#pragma once

#include <QString>

/// Without differences of case, accents and width, in any script.
QString foldedForSearch(const QString& text);
