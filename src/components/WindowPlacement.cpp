#include "WindowPlacement.h"

#include "Compositor.h"

#include <QScreen>

WindowPlacement::WindowPlacement(QObject* parent)
    : QObject(parent)
    , floating(true) {
    translucent.setBinding([] { return Compositor::shared().running.value(); });
    windowChange = window.addNotifier([this] { follow(window); });
}

void WindowPlacement::follow(QWindow* window) {
    if (!window)
        return;
    connect(window, &QWindow::visibilityChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::widthChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::heightChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::screenChanged, this, &WindowPlacement::followScreen);
    followScreen();
}

void WindowPlacement::followScreen() {
    disconnect(screenChange);
    if (const auto* screen = window->screen())
        screenChange = connect(screen, &QScreen::availableGeometryChanged, this, &WindowPlacement::measure);
    measure();
}

void WindowPlacement::measure() {
    const auto* screen = window->screen();
    if (!screen)
        return;
    room = screen->availableSize();
    // Window systems don't say that a window is tiled; such a window fills one side of the screen.
    const bool tiled = window->width() >= room.value().width() || window->height() >= room.value().height();
    const auto states = window->windowStates();
    floating = !tiled && !(states & (Qt::WindowMaximized | Qt::WindowFullScreen));
}

#include "moc_WindowPlacement.cpp"
