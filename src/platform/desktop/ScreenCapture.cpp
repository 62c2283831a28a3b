#include "ScreenCapture.h"

#include "Clock.h"
#include "DesktopFailure.h"
#include "Files.h"
#include "Portal.h"
#include "ScreenRegion.h"
#include "SharedPromise.h"
#include "WaylandDesktop.h"
#include "Worker.h"

#include <QCoreApplication>
#include <QFile>
#include <QGuiApplication>
#include <QScreen>
#include <QUrl>

namespace {

[[noreturn]] void fail() {
    throw DesktopFailure(
        QCoreApplication::translate("ScreenCapture", "Couldn’t capture the selection. Try again."));
}

Task<QImage> captureX11() {
    const SharedPromise<QImage> answer;
    std::vector<std::unique_ptr<ScreenRegion>> regions;
    // Grab all screens before the first one is covered by a `ScreenRegion`.
    std::vector<std::pair<QScreen*, QPixmap>> pictures;
    for (auto* const screen : QGuiApplication::screens())
        pictures.emplace_back(screen, screen->grabWindow(0));
    for (const auto& [screen, picture] : pictures) {
        if (picture.isNull())
            fail();
        regions.push_back(std::make_unique<ScreenRegion>(
            *screen, picture, [answer](const QImage& taken) { answer.resolve(taken); }));
    }
    for (const auto& region : regions)
        region->show();
    // The regions never get the focus, so screen readers don't notice them. Let the focused window announce
    // the instructions.
    if (auto* const window = QGuiApplication::focusWindow())
        QMetaObject::invokeMethod(window, "announce", Q_ARG(QString, ScreenRegion::hint()));
    co_return co_await answer;
}

/// Reads the picture, and deletes the file, which was only created for this program.
QImage takePicture(const QString& path) {
    const auto png = Files::read(path);
    QFile::remove(path);
    return png ? QImage::fromData(*png, "PNG") : QImage();
}

/// Lets the desktop take the picture, for desktops on which programs can't grab the screen.
Task<QImage> capturePortal() {
    const auto answer = co_await Portal::ask({.interface = "org.freedesktop.portal.Screenshot",
                                              .method = "Screenshot",
                                              .options = {{"interactive", true}}});
    if (!answer)
        co_return QImage();
    const auto path = QUrl(answer->value("uri").toString()).toLocalFile();
    const auto picture = co_await inBackground([path] { return takePicture(path); });
    if (picture.isNull())
        fail();
    co_return picture;
}

} // namespace

Task<QImage> captureScreen() {
    // Popups that have just closed, such as the menu that led here, remain on the screen for a moment.
    co_await sleepFor(400ms);
    co_return co_await (QGuiApplication::platformName() == u"xcb" && !isWaylandDesktop() ? captureX11()
                                                                                         : capturePortal());
}
