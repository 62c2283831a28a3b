#include "DesktopShortcut.h"

#include "KdeShortcut.h"
#include "PortalShortcut.h"

std::shared_ptr<DesktopShortcut> DesktopShortcut::make() {
    // KDE's portal opens the system settings each time a program requests a shortcut.
    if (qEnvironmentVariable("XDG_CURRENT_DESKTOP").split(':').contains("KDE"))
        return std::make_shared<KdeShortcut>();
    return std::make_shared<PortalShortcut>();
}

#include "moc_DesktopShortcut.cpp"
