#pragma once

#include <QUuid>
#include <algorithm>

/// Whether a text is a UUID in the service's format. `QUuid` also accepts braces, and more text at the end.
inline bool isID(const QString& text) {
    return text.size() == 36 && !QUuid(text).isNull();
}

/// Whether an id that isn't a UUID can be used in the path of an address without encoding it.
inline bool isPlainID(const QString& text) {
    return !text.isEmpty() && std::ranges::all_of(text, [](QChar letter) {
        return (letter.unicode() < 128 && letter.isLetterOrNumber()) || letter == u'_' || letter == u'-';
    });
}
