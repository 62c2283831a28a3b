#pragma once

#include <QCoreApplication>

/// A text in the person's language, for whatever is no QObject and so has no tr().
inline QString translated(const char* text) {
    return QCoreApplication::translate("Vyn", text);
}
