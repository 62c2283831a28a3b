#include "WindowMargin.h"

#include "DesktopShadow.h"
#include "WaylandDesktop.h"
#include "X11.h"

#include <QCursor>
#include <QGuiApplication>
#include <QPlatformSurfaceEvent>
#include <QQuickItem>
#include <QQuickWindow>
#include <array>
#include <qpa/qplatformwindow.h>
#include <qpa/qwindowsysteminterface.h>
#include <xcb/xfixes.h>

namespace {

/// GTK's names for these properties. Its windows have drawn their own shadows for years.
constexpr std::string_view extents = "_GTK_FRAME_EXTENTS";
constexpr std::string_view edges = "_GTK_EDGE_CONSTRAINTS";

WindowMargin* marginOf(const QWindow& window) {
    return window.findChild<WindowMargin*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace

WindowMargin::WindowMargin(QQuickWindow& window)
    : QObject(&window)
    , window(window) {
    window.installEventFilter(this);
    if (X11::connection())
        qGuiApp->installNativeEventFilter(this);
    // Some desktops don't resize the window for the margin. The content has to become smaller then.
    timeoutTimer.setSingleShot(true);
    timeoutTimer.setInterval(100);
    connect(&timeoutTimer, &QTimer::timeout, this, &WindowMargin::fit);
}

QRect WindowMargin::content(const QWindow& window) {
    const auto* const known = marginOf(window);
    const int width = known ? known->width : 0;
    return window.geometry().adjusted(width, width, -width, -width);
}

void WindowMargin::place(QWindow& window, const QRect& content) {
    const auto* const known = marginOf(window);
    const int width = known ? known->coming : 0;
    const auto geometry = content.adjusted(-width, -width, width, width);
    window.setGeometry(geometry);
    // X11 reports the new size later. Until then, the window would have its old size, with black around it.
    if (!window.handle())
        return;
    QWindowSystemInterface::handleGeometryChange<QWindowSystemInterface::SynchronousDelivery>(
        &window, window.handle()->geometry());
    // The window has moved under a resting mouse, which desktops don't report.
    const auto pointer = QCursor::pos();
    QCoreApplication::postEvent(&window, new QMouseEvent(QEvent::MouseMove, pointer - geometry.topLeft(),
                                                         pointer, Qt::NoButton,
                                                         QGuiApplication::mouseButtons(), Qt::NoModifier));
}

int WindowMargin::reach() {
    if (!X11::isSupported(extents) || DesktopShadow::isKnown())
        return 0;
    // The shadow of a sheet needs 60 px. On Wayland, the window also gets the clicks on its margin, so use
    // the same narrow one as other programs.
    return isWaylandDesktop() ? 26 : 60;
}

void WindowMargin::setWidth(int wanted, const QSize& usual) {
    if (coming == wanted)
        return;
    auto place = content(window);
    const QMargins around(wanted, wanted, wanted, wanted);
    // Some desktops include the previous margin when they restore the window's size.
    if (place.size() == usual.grownBy(around))
        place = place.marginsRemoved(around);
    coming = wanted;
    if (!window.isVisible()) {
        const int more = 2 * (coming - width);
        window.resize(window.size() + QSize(more, more));
        fit();
        return;
    }
    publishMargin();
    timeoutTimer.start();
    // Without a margin, the window keeps the size that the desktop has given it.
    if (coming > 0 && place.marginsAdded(around) == window.geometry())
        fit();
    else if (coming > 0)
        WindowMargin::place(window, place);
}

bool WindowMargin::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::Resize && (coming > 0 || width > 0)) {
        fit();
        return true;
    }
    if (event->type() == QEvent::PlatformSurface &&
        static_cast<QPlatformSurfaceEvent*>(event)->surfaceEventType() ==
            QPlatformSurfaceEvent::SurfaceCreated)
        publishMargin();
    return false;
}

bool WindowMargin::nativeEventFilter(const QByteArray&, void* message, qintptr*) {
    const auto* const event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_PROPERTY_NOTIFY || !window.handle())
        return false;
    static const auto edgesChange = X11::atom(edges);
    const auto* const change = reinterpret_cast<const xcb_property_notify_event_t*>(event);
    if (change->window != window.winId() || change->atom != edgesChange)
        return false;
    // Two bits for each side: whether it is tiled, and whether it can be dragged.
    constexpr uint32_t tiledSides = 0b01010101;
    const auto sides = X11::property(change->window, edges);
    tiled = !sides.empty() && (sides.front() & tiledSides) != 0;
    return false;
}

void WindowMargin::fit() {
    timeoutTimer.stop();
    const auto inner = window.size().shrunkBy({coming, coming, coming, coming});
    // The window resizes its content by this event, so that the content never has a wrong size in between.
    QResizeEvent told(inner, window.contentItem()->size().toSize());
    static_cast<QObject&>(window).event(&told);
    window.contentItem()->setPosition(QPointF(coming, coming));
    width = coming;
    publishMargin();
}

/// Also lets clicks on the margin pass through to the windows below. On Wayland, they could only reach
/// another window of this program, which may be hidden there.
void WindowMargin::publishMargin() {
    auto* const connection = X11::connection();
    if (!connection || !window.handle())
        return;
    const auto scale = window.devicePixelRatio();
    const auto side = uint32_t(qRound(coming * scale));
    const std::array sides{side, side, side, side};
    const auto id = xcb_window_t(window.winId());
    xcb_change_property(connection, XCB_PROP_MODE_REPLACE, id, X11::atom(extents), XCB_ATOM_CARDINAL, 32,
                        sides.size(), sides.data());
    const auto inner =
        QRectF(window.contentItem()->position() * scale, window.contentItem()->size() * scale).toRect();
    const xcb_rectangle_t part{int16_t(inner.x()), int16_t(inner.y()), uint16_t(inner.width()),
                               uint16_t(inner.height())};
    const auto region = xcb_generate_id(connection);
    xcb_xfixes_create_region(connection, region, 1, &part);
    constexpr uint8_t input = 2;
    xcb_xfixes_set_window_shape_region(connection, id, input, 0, 0,
                                       width > 0 && !isWaylandDesktop() ? region
                                                                        : xcb_xfixes_region_t(XCB_NONE));
    xcb_xfixes_destroy_region(connection, region);
}

#include "moc_WindowMargin.cpp"
