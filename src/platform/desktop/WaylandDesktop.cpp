#include "WaylandDesktop.h"

#include <QtGlobal>

bool isWaylandDesktop() {
    return qEnvironmentVariableIsSet("WAYLAND_DISPLAY");
}
