#pragma once

#include <QtGlobal>

/// While it exists, an application begins on X11 where there is one. Wayland lets no program place its
/// windows, keep them on top or see what is selected elsewhere; its desktops know X11, too. Programs that
/// this one starts choose for themselves.
class X11First {
public:
    X11First() {
        if (chooses)
            qputenv(name, "xcb;wayland");
    }
    ~X11First() {
        if (chooses)
            qunsetenv(name);
    }
    X11First(const X11First&) = delete;
    X11First& operator=(const X11First&) = delete;

private:
    static constexpr auto name = "QT_QPA_PLATFORM";
    const bool chooses = !qEnvironmentVariableIsSet(name);
};
