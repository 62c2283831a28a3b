#pragma once

#include "Files.h"

/// What was only built, and not installed, once had the names of an installed program. It goes on with what
/// it kept under them.
namespace EarlierName {

inline const QString bundle = QStringLiteral("com.vyn.VynOS");

/// Whether what `./run` opens was the last to use them: this link then leads there.
bool isOurs(const QString& launcher = Files::applicationSupport() + "/vyn-os-start");
/// Has to come before the program uses any of its files.
void takeOverFiles(const QString& root = Files::applicationSupport());

} // namespace EarlierName
