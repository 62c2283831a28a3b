#include "DesktopShadow.h"

#include "WaylandDesktop.h"
#include "X11.h"

#include <QGuiApplication>
#include <QPlatformSurfaceEvent>
#include <utility>

namespace {

constexpr std::string_view shadow = "_KDE_NET_WM_SHADOW";

xcb_pixmap_t upload(const QImage& image) {
    auto* const connection = X11::connection();
    constexpr uint8_t depth = 32;
    const auto width = uint16_t(image.width()), height = uint16_t(image.height());
    const auto made = xcb_generate_id(connection);
    xcb_create_pixmap(connection, depth, made, X11::root(), width, height);
    const auto context = xcb_generate_id(connection);
    xcb_create_gc(connection, context, made, 0, nullptr);
    xcb_put_image(connection, XCB_IMAGE_FORMAT_Z_PIXMAP, made, context, width, height, 0, 0, 0, depth,
                  uint32_t(image.sizeInBytes()), image.constBits());
    xcb_free_gc(connection, context);
    return made;
}

void release(const std::vector<xcb_pixmap_t>& pictures) {
    for (const auto picture : pictures)
        xcb_free_pixmap(X11::connection(), picture);
}

} // namespace

DesktopShadow::DesktopShadow(QObject* parent)
    : QObject(parent) {
    window.onChange(this, &DesktopShadow::follow);
    picture.onChange(this, &DesktopShadow::follow);
    inset.onChange(this, &DesktopShadow::renew);
    shown.onChange(this, &DesktopShadow::renew);
}

DesktopShadow::~DesktopShadow() {
    if (qGuiApp)
        release(pictures);
}

bool DesktopShadow::isKnown() {
    return X11::isSupported(shadow);
}

void DesktopShadow::follow() {
    if (!window || !picture || !isKnown())
        return;
    window->installEventFilter(this);
    connect(picture, &ShadowPicture::changed, this, &DesktopShadow::renew);
    connect(window, &QWindow::screenChanged, this, &DesktopShadow::renew);
    renew();
}

bool DesktopShadow::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::PlatformSurface &&
        static_cast<QPlatformSurfaceEvent*>(event)->surfaceEventType() ==
            QPlatformSurfaceEvent::SurfaceCreated)
        renew();
    return false;
}

/// Combines several changes, for example when the theme changes.
void DesktopShadow::renew() {
    if (!std::exchange(renewing, true))
        QMetaObject::invokeMethod(this, &DesktopShadow::publishShadow, Qt::QueuedConnection);
}

void DesktopShadow::publishShadow() {
    renewing = false;
    if (!window || !window->handle() || !picture || !isKnown())
        return;
    const auto last = std::exchange(pictures, {});
    const auto id = xcb_window_t(window->winId());
    auto* const connection = X11::connection();
    if (shown) {
        // On Wayland, KWin scales the shadow itself.
        const auto scale = isWaylandDesktop() ? 1 : window->devicePixelRatio();
        const auto [image, corner, around] = picture->frame(scale);
        const int across = image.width() - 2 * corner, down = image.height() - 2 * corner;
        const int right = corner + across, bottom = corner + down;
        // Clockwise from the upper side, as the desktop expects them.
        for (const auto& part : {QRect(corner, 0, across, corner), QRect(right, 0, corner, corner),
                                 QRect(right, corner, corner, down), QRect(right, bottom, corner, corner),
                                 QRect(corner, bottom, across, corner), QRect(0, bottom, corner, corner),
                                 QRect(0, corner, corner, down), QRect(0, 0, corner, corner)})
            pictures.push_back(upload(image.copy(part)));
        auto told = pictures;
        const int inside = qRound(inset * scale);
        for (const int side : {around.top(), around.right(), around.bottom(), around.left()})
            told.push_back(uint32_t(side - inside));
        xcb_change_property(connection, XCB_PROP_MODE_REPLACE, id, X11::atom(shadow), XCB_ATOM_CARDINAL, 32,
                            uint32_t(told.size()), told.data());
    } else {
        xcb_delete_property(connection, id, X11::atom(shadow));
    }
    release(last);
    xcb_flush(connection);
}

#include "moc_DesktopShadow.cpp"
