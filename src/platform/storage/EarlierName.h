#pragma once

#include "Files.h"

/// What was only built, and not installed, once had the names of an installed program. It goes on with what
/// it kept under them.
namespace EarlierName {

inline const QString bundle = QStringLiteral("com.vyn.VynOS");

/// Whether what `./run` opens was the last to use them: this link then leads there.
bool isOurs(const QString& launcher = Files::applicationSupport() + "/vyn-os-start");
/// Whether there is an installed program, too. Some of what lies under these names may be its own.
bool areShared();
/// Has to come before the program uses any of its files. What lies under the earlier name goes when nobody
/// else uses it: no sign-out would find it there.
void takeOverFiles(const QString& root = Files::applicationSupport(), const QString& caches = Files::caches(),
                   bool areShared = EarlierName::areShared());

} // namespace EarlierName
