#include "PhotoZoom.h"

#include "Clock.h"
#include "Compositor.h"
#include "PictureForm.h"
#include "ViewerWindows.h"
#include "WindowMargin.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QVariant>

namespace {

constexpr auto flight = 220ms;
constexpr auto appearance = 90ms;
/// The radius of the photo's corners in the viewer.
constexpr double radius = 14;
/// After two frames, the chat has scrolled back to the photo.
constexpr auto rest = 35ms;

} // namespace

void PhotoZoom::cancel() {
    scope.abandonAll();
    if (opening)
        opening->contentItem()->setOpacity(1);
    opening = nullptr;
    if (overlay) {
        overlay->hide();
        overlay->deleteLater();
    }
    overlay = nullptr;
}

bool PhotoZoom::prepare(const QQuickItem& chat, const QImage& photo, const Start& from, const QRectF& area) {
    cancel();
    if (photo.isNull() || !Compositor::shared().running || QGuiApplication::platformName() == u"wayland")
        return false;
    const int corner = qRound(radius * photo.width() / std::max(from.photo.width(), area.width()));
    overlay = makeViewerWindow("PhotoFlight.qml", chat,
                               {{"picture", shaped(photo, {photo.size(), corner})},
                                {"area", area.toAlignedRect()},
                                {"photo", from.photo},
                                {"visiblePart", from.visible}});
    return overlay != nullptr;
}

void PhotoZoom::open(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const QRectF& from,
                     const QRectF& to) {
    const QRectF frame = WindowMargin::content(viewer);
    if (!prepare(chat, photo, {from, from}, from.united(frame)))
        return;
    overlay->setProperty("viewer", frame);
    opening = &viewer;
    viewer.contentItem()->setOpacity(0);
    scope.start(flyIn(to));
}

void PhotoZoom::close(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const Start& from,
                      std::function<std::optional<QRectF>()> to) {
    if (prepare(chat, photo, from, from.visible.united(WindowMargin::content(*chat.window()))))
        scope.start(flyBack(&viewer, std::move(to)));
    else
        viewer.close();
}

/// Shows the photo at its start, and waits for the first frame, which takes a while in a new window.
Task<> PhotoZoom::appear() {
    const auto painted = std::make_shared<bool>(false);
    const QObject listener;
    QObject::connect(overlay, &QQuickWindow::frameSwapped, &listener, [painted] { *painted = true; });
    overlay->show();
    for (int wait = 0; wait < 50 && !*painted; ++wait)
        co_await sleepFor(10ms);
}

Task<> PhotoZoom::fly(QRectF to) {
    overlay->setProperty("target", to);
    overlay->setProperty("flying", true);
    co_await sleepFor(flight);
}

Task<> PhotoZoom::flyIn(QRectF to) {
    co_await appear();
    co_await fly(to);
    // Show the viewer below the photo. It looks the same, so that the photo can fade out.
    if (opening)
        opening->contentItem()->setOpacity(1);
    overlay->setProperty("landed", true);
    co_await sleepFor(appearance);
    cancel();
}

Task<> PhotoZoom::flyBack(QPointer<QQuickWindow> viewer, std::function<std::optional<QRectF>()> to) {
    co_await appear();
    if (viewer)
        viewer->close();
    co_await sleepFor(rest);
    if (const auto target = to())
        co_await fly(*target);
    cancel();
}
