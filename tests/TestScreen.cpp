#include "TestScreen.h"

#include <QGuiApplication>
#include <private/qhighdpiscaling_p.h>
#include <qpa/qplatformscreen.h>
#include <qpa/qplatformwindow.h>
#include <qpa/qwindowsysteminterface.h>

void scaleScreen(qreal factor) {
    auto* const screen = QGuiApplication::primaryScreen();
    QHighDpiScaling::setScreenFactor(screen, factor);
    QWindowSystemInterface::handleScreenLogicalDotsPerInchChange(screen, 96 * factor, 96 * factor);
    QWindowSystemInterface::sendWindowSystemEvents({});
}

class SecondScreen::Platform final : public QPlatformScreen {
public:
    QRect geometry() const override { return {800, 0, 2400, 2000}; }
    int depth() const override { return 32; }
    QImage::Format format() const override { return QImage::Format_RGB32; }
};

SecondScreen::SecondScreen(qreal factor)
    : platform(new Platform) {
    QWindowSystemInterface::handleScreenAdded(platform);
    QHighDpiScaling::setScreenFactor(screen(), factor);
}

SecondScreen::~SecondScreen() {
    QWindowSystemInterface::handleScreenRemoved(platform);
}

QScreen* SecondScreen::screen() const {
    return platform->screen();
}

void moveToScreen(QWindow& window, QScreen& screen) {
    const auto corner = screen.handle()->geometry().topLeft() + QPoint(10, 10);
    const QRect place(corner, window.handle()->geometry().size());
    window.handle()->setGeometry(place);
    QWindowSystemInterface::handleWindowScreenChanged(&window, &screen);
    QWindowSystemInterface::handleGeometryChange(&window, place);
    QWindowSystemInterface::sendWindowSystemEvents({});
}
