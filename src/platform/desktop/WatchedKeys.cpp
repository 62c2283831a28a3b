#include "WatchedKeys.h"

#include "KdeKeys.h"
#include "PortalKeys.h"

std::shared_ptr<WatchedKeys> WatchedKeys::make() {
    // Its portal opens the system settings whenever a program asks for keys.
    if (qEnvironmentVariable("XDG_CURRENT_DESKTOP").split(':').contains("KDE"))
        return std::make_shared<KdeKeys>();
    return std::make_shared<PortalKeys>();
}

#include "moc_WatchedKeys.cpp"
