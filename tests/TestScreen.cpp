#include "TestScreen.h"

#include <QGuiApplication>
#include <private/qhighdpiscaling_p.h>
#include <qpa/qwindowsysteminterface.h>

void scaleScreen(qreal factor) {
    auto* const screen = QGuiApplication::primaryScreen();
    QHighDpiScaling::setScreenFactor(screen, factor);
    QWindowSystemInterface::handleScreenLogicalDotsPerInchChange(screen, 96 * factor, 96 * factor);
    QWindowSystemInterface::sendWindowSystemEvents({});
}
