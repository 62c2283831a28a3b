#include "WatchedKeys.h"

#include "KdeKeys.h"
#include "PortalKeys.h"

std::shared_ptr<WatchedKeys> WatchedKeys::make() {
    // KDE's portal opens the system settings each time a program requests a shortcut.
    if (qEnvironmentVariable("XDG_CURRENT_DESKTOP").split(':').contains("KDE"))
        return std::make_shared<KdeKeys>();
    return std::make_shared<PortalKeys>();
}

#include "moc_WatchedKeys.cpp"
