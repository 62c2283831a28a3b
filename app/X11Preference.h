#pragma once

#include <QtGlobal>

/// Makes the application use X11 (XWayland) if it is available, as long as this object exists. Wayland
/// doesn't let a program position its windows, keep them on top, or read the selection of other programs. The
/// variable is unset again so that child processes choose their own platform.
class X11Preference {
public:
    X11Preference() {
        if (chooses)
            qputenv(name, "xcb;wayland");
    }
    ~X11Preference() {
        if (chooses)
            qunsetenv(name);
    }
    X11Preference(const X11Preference&) = delete;
    X11Preference& operator=(const X11Preference&) = delete;

private:
    static constexpr auto name = "QT_QPA_PLATFORM";
    const bool chooses = !qEnvironmentVariableIsSet(name);
};
