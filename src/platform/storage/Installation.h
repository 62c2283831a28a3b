#pragma once

#include <QString>

/// Whether this program was installed, and isn't only a local build: its desktop entry is installed with it.
/// People use both on one computer, so their data and everything that the desktop knows about them have
/// different names.
bool isInstalled();

/// The name of the program's desktop entry, and of everything else that it registers with the desktop.
inline const QString desktopName = isInstalled() ? QStringLiteral("vyn-os") : QStringLiteral("vyn-os-local");
