#pragma once

#include <QTextBoundaryFinder>

/// The number of visible characters: an emoji with several code points counts as one.
inline int characterCount(const QString& text) {
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    int count = 0;
    while (finder.toNextBoundary() > 0)
        ++count;
    return count;
}

/// Returns the beginning of a text, without cutting an emoji in half.
inline QString firstCharacters(const QString& text, int count) {
    if (text.size() <= count)
        return text;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    while (count-- > 0)
        finder.toNextBoundary();
    return finder.position() < 0 ? text : text.first(finder.position());
}
