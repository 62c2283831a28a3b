#include "Activation.h"

#include <QGuiApplication>
#include <qpa/qplatformnativeinterface.h>

void allowActivation(const QString& token) {
    // Qt uses it up when a window next asks to be active.
    if (!token.isEmpty())
        qputenv("XDG_ACTIVATION_TOKEN", token.toUtf8());
    if (QGuiApplication::platformName() != "xcb")
        return;
    // X11 compares times, and ours is that of the last click in a window of our own.
    auto* const window = QGuiApplication::platformNativeInterface();
    auto* const screen = QGuiApplication::primaryScreen();
    // Qt hands out functions of all kinds as one.
    const auto setTime = reinterpret_cast<void (*)(QScreen*, quint32)>(
        reinterpret_cast<void (*)()>(window->nativeResourceFunctionForScreen("setapptime")));
    if (setTime)
        setTime(screen, quint32(quintptr(window->nativeResourceForScreen("gettimestamp", screen))));
}
