#pragma once

#include <QTextBoundaryFinder>

/// How many characters a person sees: an emoji of several code points is one.
inline int characterCount(const QString& text) {
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    int count = 0;
    while (finder.toNextBoundary() > 0)
        ++count;
    return count;
}
