#pragma once

#include <QString>

/// Whether this program was installed, and not only built: its desktop entry lies beside it. People use both
/// on one computer, so what the program keeps, and what the desktop knows of it, has another name in each.
bool isInstalled();

/// Names the program's entry, and all else that it gives to the desktop.
inline const QString desktopName = isInstalled() ? QStringLiteral("vyn-os") : QStringLiteral("vyn-os-local");
