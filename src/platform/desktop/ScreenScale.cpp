#include "ScreenScale.h"

#include "X11.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QGuiApplication>
#include <QRegularExpression>
#include <QScreen>
#include <map>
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

/// The areas without panels, one for each screen.
constexpr std::string_view workAreas = "_GTK_WORKAREAS_D0";
constexpr auto gnomeService = "org.gnome.Mutter.DisplayConfig";
constexpr auto gnomePath = "/org/gnome/Mutter/DisplayConfig";

/// The scales of screens in relation to `Xft.dpi`, by their upper left corner in device pixels.
using ScreenScales = std::map<std::pair<int, int>, qreal>;

/// Asks GNOME for the scales of its screens, because `Xft.dpi` only contains the one of the primary screen.
QDBusMessage gnomeRequest() {
    auto request = QDBusMessage::createMethodCall(gnomeService, gnomePath, gnomeService, "GetCurrentState");
    request.setAutoStartService(false);
    return request;
}

/// Returns the scales in GNOME's answer, or none if another desktop is running.
ScreenScales scalesIn(const QDBusMessage& answer) {
    const auto state = answer.arguments();
    if (state.size() < 4)
        return {};
    const auto properties = qdbus_cast<QVariantMap>(state[3]);
    const auto included = properties["legacy-ui-scaling-factor"].toReal();
    // With fractional scales, GNOME itself enlarges the windows of X11 programs.
    constexpr uint inDevicePixels = 2;
    if (properties["layout-mode"].toUInt() != inDevicePixels || included <= 0)
        return {};
    ScreenScales scales;
    const auto screens = state[2].value<QDBusArgument>();
    screens.beginArray();
    while (!screens.atEnd()) {
        int x = 0;
        int y = 0;
        double scale = 1;
        screens.beginStructure();
        screens >> x >> y >> scale;
        screens.endStructure();
        scales[{x, y}] = scale / included;
    }
    return scales;
}

bool isUnanswered(const QDBusMessage& answer) {
    const auto error = QDBusError(answer).type();
    return error == QDBusError::NoReply || error == QDBusError::Timeout;
}

/// Applies `Xft.dpi` to all screens.
void applyScale(const ScreenScales& scales) {
    const auto common = wantedDots();
    if (!common)
        return;
    for (auto* const screen : QGuiApplication::screens()) {
        const auto corner = screen->handle()->geometry().topLeft();
        const auto own = scales.find({corner.x(), corner.y()});
        const auto dots = *common * (own == scales.end() ? 1 : own->second);
        const auto scale = QHighDpiScaling::roundScaleFactor(dots / screen->handle()->logicalBaseDpi().first);
        const auto before = QHighDpiScaling::factor(screen);
        if (qFuzzyCompare(before, scale))
            continue;
        // Qt ignores a factor of 1 until another factor has been set.
        QHighDpiScaling::setScreenFactor(screen, before);
        QHighDpiScaling::setScreenFactor(screen, scale);
        QWindowSystemInterface::handleScreenLogicalDotsPerInchChange(screen, dots, dots);
    }
}

/// Without this, Qt 6.4 includes panels in the available space if there are several screens. GNOME moves
/// windows that are too large for one screen to another one.
void applyWorkAreas() {
    const auto areas = X11::property(X11::root(), workAreas);
    const auto value = [&areas](size_t index) { return int(areas[index]); };
    for (auto* const screen : QGuiApplication::screens()) {
        const auto whole = screen->handle()->geometry();
        for (size_t index = 0; index + 3 < areas.size(); index += 4) {
            const QRect area(value(index), value(index + 1), value(index + 2), value(index + 3));
            if (whole.contains(area))
                QWindowSystemInterface::handleScreenGeometryChange(screen, whole, area);
        }
    }
}

} // namespace

ScreenScale::ScreenScale() {
    if (!X11::connection())
        return;
    resources = X11::atom("RESOURCE_MANAGER");
    panels = X11::atom(workAreas);
    // On some desktops, Qt notices the new scale itself. Give it a moment.
    timeoutTimer.setSingleShot(true);
    timeoutTimer.setInterval(300);
    timeoutTimer.callOnTimeout([this] { update(); });
    qGuiApp->installNativeEventFilter(this);
    QDBusConnection::sessionBus().connect(gnomeService, gnomePath, gnomeService, "MonitorsChanged",
                                          &timeoutTimer, SLOT(start()));
    if (QGuiApplication::screens().size() < 2)
        return;
    // The first window needs the answer, which only takes some milliseconds. If the desktop is busy, ask
    // again later, without waiting.
    constexpr int timeout = 300;
    const auto answer = QDBusConnection::sessionBus().call(gnomeRequest(), QDBus::Block, timeout);
    if (const auto scales = scalesIn(answer); !scales.empty())
        applyScale(scales);
    else if (isUnanswered(answer))
        timeoutTimer.start();
    applyWorkAreas();
}

void ScreenScale::update() {
    if (QGuiApplication::screens().size() < 2)
        return applyScale({});
    auto* const watcher =
        new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(gnomeRequest()), &timeoutTimer);
    watcher->connect(watcher, &QDBusPendingCallWatcher::finished, [watcher] {
        watcher->deleteLater();
        if (const auto answer = watcher->reply(); !isUnanswered(answer))
            applyScale(scalesIn(answer));
        applyWorkAreas();
    });
}

bool ScreenScale::nativeEventFilter(const QByteArray&, void* message, qintptr*) {
    const auto* const event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_PROPERTY_NOTIFY)
        return false;
    const auto* const change = reinterpret_cast<const xcb_property_notify_event_t*>(event);
    if (change->window == X11::root() && (change->atom == resources || change->atom == panels))
        timeoutTimer.start();
    return false;
}
