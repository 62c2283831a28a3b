#include "WindowMargin.h"

#include <QGuiApplication>
#include <QPlatformSurfaceEvent>
#include <QQuickItem>
#include <QQuickWindow>
#include <array>
#include <memory>
#include <qpa/qwindowsysteminterface.h>
#include <span>
#include <string_view>
#include <xcb/xfixes.h>

namespace {

template <class Reply>
std::unique_ptr<Reply, decltype(&free)> held(Reply* reply) {
    return {reply, &free};
}

/// Null where the desktop is no X11.
xcb_connection_t* desktop() {
    const auto* const x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    return x11 && QGuiApplication::platformName() == "xcb" ? x11->connection() : nullptr;
}

xcb_atom_t atom(xcb_connection_t* connection, std::string_view name) {
    const auto reply = held(xcb_intern_atom_reply(
        connection, xcb_intern_atom(connection, false, uint16_t(name.size()), name.data()), nullptr));
    return reply ? reply->atom : xcb_atom_t(XCB_NONE);
}

/// As GTK calls it, whose windows have all drawn their own shadows for years.
constexpr std::string_view extents = "_GTK_FRAME_EXTENTS";

WindowMargin* marginOf(const QWindow& window) {
    return window.findChild<WindowMargin*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace

WindowMargin::WindowMargin(QQuickWindow& window)
    : QObject(&window)
    , window(window) {
    window.installEventFilter(this);
    // For desktops that leave the window's size as it is.
    patience.setSingleShot(true);
    patience.setInterval(100);
    connect(&patience, &QTimer::timeout, this, &WindowMargin::take);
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
    // X11 tells of it later. Until then the window would be painted as large as it was, with black around it.
    if (window.handle())
        QWindowSystemInterface::handleGeometryChange<QWindowSystemInterface::SynchronousDelivery>(&window,
                                                                                                  geometry);
}

bool WindowMargin::isKnown() {
    auto* const connection = desktop();
    if (!connection)
        return false;
    constexpr uint32_t most = 1024;
    const auto root = xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
    const auto reply = held(xcb_get_property_reply(
        connection,
        xcb_get_property(connection, false, root, atom(connection, "_NET_SUPPORTED"), XCB_ATOM_ATOM, 0, most),
        nullptr));
    if (!reply)
        return false;
    const std::span known(static_cast<const xcb_atom_t*>(xcb_get_property_value(reply.get())),
                          reply->value_len);
    return std::ranges::find(known, atom(connection, extents)) != known.end();
}

void WindowMargin::setWidth(int wanted, const QSize& usual) {
    if (coming == wanted)
        return;
    auto place = content(window);
    const QMargins around(wanted, wanted, wanted, wanted);
    // Some desktops make it small again with the margin that it had.
    if (place.size() == usual.grownBy(around))
        place = place.marginsRemoved(around);
    coming = wanted;
    if (!window.isVisible()) {
        const int more = 2 * (coming - width);
        window.resize(window.size() + QSize(more, more));
        take();
        return;
    }
    tell();
    patience.start();
    // Without a margin the window fills what the desktop gives it.
    if (coming > 0 && place.marginsAdded(around) == window.geometry())
        take();
    else if (coming > 0)
        WindowMargin::place(window, place);
}

bool WindowMargin::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::Resize && (coming > 0 || width > 0)) {
        take();
        return true;
    }
    if (event->type() == QEvent::PlatformSurface &&
        static_cast<QPlatformSurfaceEvent*>(event)->surfaceEventType() ==
            QPlatformSurfaceEvent::SurfaceCreated)
        tell();
    return false;
}

void WindowMargin::take() {
    patience.stop();
    const auto inner = window.size().shrunkBy({coming, coming, coming, coming});
    // The window gives its content the size that it is told, and so never another one for a moment.
    QResizeEvent told(inner, window.contentItem()->size().toSize());
    static_cast<QObject&>(window).event(&told);
    window.contentItem()->setPosition(QPointF(coming, coming));
    width = coming;
    tell();
}

/// The pointer goes through to what lies below the margin.
void WindowMargin::tell() {
    auto* const connection = desktop();
    if (!connection || !window.handle())
        return;
    const auto scale = window.devicePixelRatio();
    const auto side = uint32_t(qRound(coming * scale));
    const std::array sides{side, side, side, side};
    const auto id = xcb_window_t(window.winId());
    xcb_change_property(connection, XCB_PROP_MODE_REPLACE, id, atom(connection, extents), XCB_ATOM_CARDINAL,
                        32, sides.size(), sides.data());
    const auto inner =
        QRectF(window.contentItem()->position() * scale, window.contentItem()->size() * scale).toRect();
    const xcb_rectangle_t part{int16_t(inner.x()), int16_t(inner.y()), uint16_t(inner.width()),
                               uint16_t(inner.height())};
    const auto region = xcb_generate_id(connection);
    xcb_xfixes_create_region(connection, region, 1, &part);
    constexpr uint8_t input = 2;
    xcb_xfixes_set_window_shape_region(connection, id, input, 0, 0,
                                       width > 0 ? region : xcb_xfixes_region_t(XCB_NONE));
    xcb_xfixes_destroy_region(connection, region);
}

#include "moc_WindowMargin.cpp"
