#pragma once

#include <QUuid>
#include <algorithm>

/// Whether a text is an id as the service writes them. Qt also reads one in braces, or with something behind
/// it.
inline bool isID(const QString& text) {
    return text.size() == 36 && !QUuid(text).isNull();
}

/// Whether an id of another kind is of the letters that stand in a path as they are.
inline bool isPlainID(const QString& text) {
    return !text.isEmpty() && std::ranges::all_of(text, [](QChar letter) {
        return (letter.unicode() < 128 && letter.isLetterOrNumber()) || letter == u'_' || letter == u'-';
    });
}
