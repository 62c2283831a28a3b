#include "Activation.h"

#include <QGuiApplication>
#include <qpa/qplatformnativeinterface.h>

void allowActivation(const QString& token) {
    // Qt passes the token on with the next request to activate a window, and removes it.
    if (!token.isEmpty())
        qputenv("XDG_ACTIVATION_TOKEN", token.toUtf8());
    if (QGuiApplication::platformName() != "xcb")
        return;
    // Window managers on X11 compare the times of the latest clicks. Qt only knows of clicks in this
    // program's own windows, so set the current time.
    auto* const window = QGuiApplication::platformNativeInterface();
    auto* const screen = QGuiApplication::primaryScreen();
    // Qt returns functions of all signatures as the same type.
    const auto setTime = reinterpret_cast<void (*)(QScreen*, quint32)>(
        reinterpret_cast<void (*)()>(window->nativeResourceFunctionForScreen("setapptime")));
    if (setTime)
        setTime(screen, quint32(quintptr(window->nativeResourceForScreen("gettimestamp", screen))));
}
