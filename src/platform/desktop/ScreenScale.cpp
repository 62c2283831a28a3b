#include "ScreenScale.h"

#include "X11.h"

#include <QGuiApplication>
#include <QRegularExpression>
#include <QScreen>
#include <private/qhighdpiscaling_p.h>
#include <qpa/qplatformscreen.h>
#include <qpa/qwindowsysteminterface.h>

namespace {

/// Returns the desktop's `Xft.dpi`, or nothing if it isn't set.
std::optional<qreal> wantedDots() {
    static const QRegularExpression line(R"(^Xft\.dpi:\s*([0-9.]+))", QRegularExpression::MultilineOption);
    const auto found = line.match(QString::fromLatin1(X11::text(X11::root(), "RESOURCE_MANAGER")));
    const qreal dots = found.captured(1).toDouble();
    return dots > 0 ? std::optional(dots) : std::nullopt;
}

} // namespace

ScreenScale::ScreenScale() {
    if (!X11::connection())
        return;
    resources = X11::atom("RESOURCE_MANAGER");
    // On some desktops, Qt notices the new scale itself. Give it a moment.
    timeoutTimer.setSingleShot(true);
    timeoutTimer.setInterval(300);
    timeoutTimer.callOnTimeout([this] { applyScale(); });
    qGuiApp->installNativeEventFilter(this);
}

bool ScreenScale::nativeEventFilter(const QByteArray&, void* message, qintptr*) {
    const auto* const event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_PROPERTY_NOTIFY)
        return false;
    const auto* const change = reinterpret_cast<const xcb_property_notify_event_t*>(event);
    if (change->window == X11::root() && change->atom == resources)
        timeoutTimer.start();
    return false;
}

void ScreenScale::applyScale() {
    const auto dots = wantedDots();
    if (!dots)
        return;
    for (auto* const screen : QGuiApplication::screens()) {
        const auto scale =
            QHighDpiScaling::roundScaleFactor(*dots / screen->handle()->logicalBaseDpi().first);
        const auto before = QHighDpiScaling::factor(screen);
        if (qFuzzyCompare(before, scale))
            continue;
        // Qt ignores a factor of 1 until another factor has been set.
        QHighDpiScaling::setScreenFactor(screen, before);
        QHighDpiScaling::setScreenFactor(screen, scale);
        QWindowSystemInterface::handleScreenLogicalDotsPerInchChange(screen, *dots, *dots);
    }
}
