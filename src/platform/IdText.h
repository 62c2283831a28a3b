#pragma once

#include <QUuid>

/// Whether a text is an id as the service writes them. Qt also reads one in braces, or with something behind
/// it.
inline bool isID(const QString& text) {
    return text.size() == 36 && !QUuid(text).isNull();
}
