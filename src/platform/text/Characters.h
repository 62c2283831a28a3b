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

/// The beginning of a text, without a half of an emoji at its end.
inline QString firstCharacters(const QString& text, int count) {
    if (text.size() <= count)
        return text;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    while (count-- > 0)
        finder.toNextBoundary();
    return finder.position() < 0 ? text : text.first(finder.position());
}
