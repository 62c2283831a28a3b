#pragma once

#include <QCoreApplication>

/// Translates a text in code that isn't part of a QObject and therefore has no tr().
inline QString translated(const char* text) {
    return QCoreApplication::translate("Vyn", text);
}
