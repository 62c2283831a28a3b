#include "WindowPlacement.h"

#include "Compositor.h"
#include "KeyValueStore.h"
#include "UserInput.h"
#include "WindowMargin.h"
#include "X11.h"

#include <QCursor>
#include <QGuiApplication>
#include <QQuickItem>
#include <QQuickWindow>
#include <QScreen>
#include <utility>

namespace {

struct SavedGeometry {
    int width = 0;
    int height = 0;
    bool maximized = false;
    /// Its upper left corner.
    std::optional<int> left;
    std::optional<int> top;
};
BOOST_DESCRIBE_STRUCT(SavedGeometry, (), (width, height, maximized, left, top))

QString keyFor(const QString& name) {
    return "window." + name;
}

/// Moves a window's place into the part of the screen that panels leave free, and reduces its size if the
/// screen is too small.
QRect inside(QRect place, const QScreen& screen) {
    const auto free = screen.availableGeometry();
    place.setSize(place.size().boundedTo(free.size()));
    place.moveLeft(std::clamp(place.left(), free.left(), free.right() + 1 - place.width()));
    place.moveTop(std::clamp(place.top(), free.top(), free.bottom() + 1 - place.height()));
    return place;
}

/// Switches to the workspace of a window that comes to the front. Most desktops do that themselves, but some
/// only mark the window.
void goToWorkspace(const QWindow& window) {
    if (!X11::connection() || !window.isVisible())
        return;
    const auto here = X11::property(X11::root(), "_NET_CURRENT_DESKTOP");
    const auto there = X11::property(xcb_window_t(window.winId()), "_NET_WM_DESKTOP");
    constexpr uint32_t all = 0xffffffff;
    if (!here.empty() && !there.empty() && there != here && there.front() != all)
        X11::sendRequest(X11::root(), "_NET_CURRENT_DESKTOP", {there.front()});
}

} // namespace

WindowPlacement::WindowPlacement(QObject* parent)
    : QObject(parent)
    , floating(true) {
    translucent.setBinding([] { return Compositor::shared().running.value(); });
    window.onChange(this, [this] { follow(window); });
    minimumContentSize.onChange(this, &WindowPlacement::limit);
    size.onChange(this, &WindowPlacement::begin);
    settingsKey.onChange(this, &WindowPlacement::begin);
    only.onChange(this, &WindowPlacement::begin);
    showsWithoutActivating.onChange(this, &WindowPlacement::applyActivation);
    translucent.onChange(this, &WindowPlacement::updateMargin);
    // Wait until the person has finished resizing, and until the program's own changes have taken effect.
    keeping.setSingleShot(true);
    keeping.setInterval(500);
    connect(&keeping, &QTimer::timeout, this, &WindowPlacement::saveGeometry);
    moving.setSingleShot(true);
    moving.setInterval(250);
    connect(&moving, &QTimer::timeout, this, &WindowPlacement::finishMove);
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, [this] {
        if (keeping.isActive())
            saveGeometry();
    });
}

/// Gives the window its initial size, or the one that was saved.
void WindowPlacement::begin() {
    // Leave a tiled or maximised window as it is. On a small screen, the size that the program has requested
    // can look like that, too.
    if (!window || (!floating && sizeNow() != requestedSize))
        return;
    const auto kept = settingsKey.value().isEmpty()
                          ? std::nullopt
                          : KeyValueStore::standard().value<SavedGeometry>(keyFor(settingsKey));
    const bool maximized = kept && kept->maximized;
    // Maximise the window before it gets a margin, because the desktop would include that in the size that it
    // restores later.
    if (maximized && !window->isVisible()) {
        window->setWindowStates(Qt::WindowMaximized);
        measure();
    }
    resize(kept && kept->width > 0 ? QSizeF(kept->width, kept->height).expandedTo(minimumContentSize)
                                   : size.value());
    // Otherwise, the desktop chooses another position, and often another screen.
    if (only && kept && kept->left && kept->top && !window->isVisible()) {
        const QRect place({*kept->left, *kept->top}, sizeNow());
        if (const auto* const screen = QGuiApplication::screenAt(place.center()))
            WindowMargin::place(*window.value(), inside(place, *screen));
    }
    if (maximized)
        window->setWindowStates(Qt::WindowMaximized);
}

void WindowPlacement::saveGeometrySoon() {
    if (moving.isActive())
        moving.start();
    else if (window->isVisible())
        keeping.start();
}

void WindowPlacement::saveGeometry() {
    keeping.stop();
    if (!isCut())
        lastNormalSize = floating ? std::optional(sizeNow()) : std::nullopt;
    if (settingsKey.value().isEmpty() || !window->isVisible())
        return;
    const bool maximized = window->windowStates() & Qt::WindowMaximized;
    if (!floating && !maximized)
        return;
    // If the window is maximised, keep the size that was saved before, to restore it later.
    auto kept = KeyValueStore::standard().value<SavedGeometry>(keyFor(settingsKey)).value_or(SavedGeometry());
    if (!maximized)
        kept = {.width = lastNormalSize->width(), .height = lastNormalSize->height()};
    kept.maximized = maximized;
    // Save a position at the centre of the window, so that a maximised one returns to the same screen.
    QRect place(0, 0, kept.width, kept.height);
    place.moveCenter(WindowMargin::content(*window.value()).center());
    kept.left = place.left();
    kept.top = place.top();
    KeyValueStore::standard().setValue(keyFor(settingsKey), kept);
}

/// Returns whether the screen has become too small for the window, for example by a larger scale. The window
/// gets its full size back when there is space again.
bool WindowPlacement::isCut() const {
    if (!lastNormalSize || fills)
        return false;
    const auto left = lastNormalSize->boundedTo(room);
    const auto difference = sizeNow() - left;
    // Allow for rounding errors of this size, in pixels.
    constexpr int maximum = 2;
    return left != *lastNormalSize && std::abs(difference.width()) <= maximum &&
           std::abs(difference.height()) <= maximum;
}

void WindowPlacement::bringToFront() const {
    if (left && !window->isVisible()) {
        // The desktop has forgotten that the window was tiled, so restore its usual size.
        if (QGuiApplication::screenAt(*left))
            WindowMargin::place(*window.value(), {*left, floating || fills ? sizeNow() : usual});
        else
            centre();
    }
    goToWorkspace(*window.value());
    window->setWindowStates(window->windowStates() & ~Qt::WindowMinimized);
    window->setVisible(true);
    window->raise();
    if (showsWithoutActivating)
        return;
    window->requestActivate();
    // Try again later: KDE refuses the activation while a clicked notification or one of the program's
    // windows is closing, and the second click of a double click may activate the window that got the first
    // one.
    static const WindowPlacement* latest;
    latest = this;
    QTimer::singleShot(300, this, [this, userAction = UserAction()] {
        if (!window->isVisible() || window->isActive())
            return;
        const bool isCovered = QGuiApplication::focusWindow();
        if (isCovered && (latest != this || !userAction.isLatest()))
            return;
        if (isCovered)
            window->raise();
        window->requestActivate();
    });
}

void WindowPlacement::centre() const {
    const auto* const pointed = QGuiApplication::screenAt(QCursor::pos());
    const auto* const screen = pointed ? pointed : QGuiApplication::primaryScreen();
    auto place = WindowMargin::content(*window.value());
    place.moveCenter(screen->availableGeometry().center());
    WindowMargin::place(*window.value(), place);
}

/// Sets the property that Qt's widgets use for this.
void WindowPlacement::applyActivation() {
    if (window)
        window->setProperty("_q_showWithoutActivating", showsWithoutActivating.value());
}

void WindowPlacement::follow(QWindow* window) {
    if (!window)
        return;
    applyActivation();
    connect(window, &QWindow::visibilityChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::widthChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::heightChanged, this, &WindowPlacement::measure);
    connect(window, &QWindow::xChanged, this, &WindowPlacement::saveGeometrySoon);
    connect(window, &QWindow::yChanged, this, &WindowPlacement::saveGeometrySoon);
    connect(window, &QWindow::screenChanged, this, &WindowPlacement::followScreen);
    connect(window, &QWindow::visibleChanged, this, [this](bool visible) {
        if (!visible)
            left = WindowMargin::content(*this->window.value()).topLeft();
    });
    if (auto* const shown = qobject_cast<QQuickWindow*>(window)) {
        clear = new WindowMargin(*shown);
        clear->width.onChange(this, [this] {
            margin = clear->width.value();
            limit();
        });
        clear->tiled.onChange(this, &WindowPlacement::updateMargin);
    }
    updateMargin();
    followScreen();
    begin();
}

QSize WindowPlacement::sizeNow() const {
    return WindowMargin::content(*window.value()).size();
}

void WindowPlacement::updateMargin() {
    if (!clear)
        return;
    // Don't use `floating`, which depends on the size of the window. The margin changes that size, so both
    // would change forever.
    const int wanted = !fills && !clear->tiled && translucent ? WindowMargin::reach() : 0;
    // Reduce the minimum size first, because desktops don't maximise a window if it exceeds the screen.
    if (wanted < margin)
        setMinimumSizes(minimumSize(), wanted);
    clear->setWidth(wanted, usual);
}

QSize WindowPlacement::minimumSize() const {
    return minimumContentSize.value().toSize().boundedTo(room);
}

void WindowPlacement::followScreen() {
    disconnect(screenChange);
    disconnect(scaleChange);
    if (scale == 0)
        scale = usualScale = window->devicePixelRatio();
    if (const auto* screen = window->screen()) {
        screenChange = connect(screen, &QScreen::availableGeometryChanged, this, &WindowPlacement::measure);
        scaleChange = connect(screen, &QScreen::logicalDotsPerInchChanged, this, &WindowPlacement::rescale);
    }
    // On a screen with another scale, the window keeps the number of its pixels, so it has the wrong size.
    // Correct that after the move: a window that becomes smaller might belong to the previous screen again,
    // where it would become larger, and so on.
    if (redrawForScale()) {
        rescaling = true;
        keeping.stop();
        moving.start();
    }
    measure();
}

void WindowPlacement::finishMove() {
    rescaling = false;
    updateLimits();
    if (lastNormalSize)
        restoreSize(*lastNormalSize, QRectF(window->geometry()).center());
    measure();
}

/// The desktop stores the minimum size and the margin in device pixels, so set them again for a new scale.
void WindowPlacement::updateLimits() {
    room = window->screen()->availableSize();
    window->setMinimumSize({});
    setMinimumSizes(minimumSize(), margin);
    clear->publishMargin();
}

void WindowPlacement::restoreSize(const QSizeF& size, const QPointF& around) {
    usualScale = scale;
    placed = WindowMargin::content(*window.value());
    middle = around;
    // Request another size first, because KWin may assume that the window already has this one, without
    // having resized it.
    WindowMargin::place(*window.value(), placed.adjusted(0, 0, -1, -1));
    resize(size);
}

/// Redraws the window if its scale has changed. Returns whether its size has to be corrected, too.
bool WindowPlacement::redrawForScale() {
    const auto before = std::exchange(scale, window->devicePixelRatio());
    // Desktops may change the screen several times before it has the new scale.
    if (!clear || before == scale)
        return false;
    // Makes the items redraw everything that they have drawn for the old scale.
    QMetaObject::invokeMethod(window, "physicalDpiChanged");
    if (window->isVisible())
        return true;
    usualScale = scale;
    // Change the size, because Qt's software renderer would otherwise continue to draw the same number of
    // pixels as before.
    window->resize(window->width(), window->height() ^ 1);
    return false;
}

/// Adapts the window to a new scale of its screen. Qt 6.4 on X11 changes the window's geometry, but notifies
/// neither the window nor its items.
void WindowPlacement::rescale() {
    const auto before = scale;
    if (!redrawForScale())
        return;
    const auto& content = *static_cast<QQuickWindow*>(window.value())->contentItem();
    const auto size = lastNormalSize ? QSizeF(*lastNormalSize) : content.size();
    const QRectF outer = window->geometry();
    const auto ratio = before / scale;
    const auto exact = middle * ratio;
    const bool hasMoved = (exact - outer.center()).manhattanLength() > 2;
    const auto around = hasMoved ? outer.center() : exact;
    // The screen gets its new size after this. Ignore the size of the window until then.
    rescaling = true;
    QTimer::singleShot(0, this, [=, this] {
        rescaling = false;
        updateLimits();
        if (lastNormalSize || floating) {
            restoreSize(size, around);
        } else if (!fills) {
            QRectF tile({}, size * ratio);
            tile.moveCenter(around);
            WindowMargin::place(*window.value(), tile.toRect() & window->screen()->availableGeometry());
        } else {
            // KDE has already resized the window to the screen.
            clear->fit();
        }
        measure();
    });
}

void WindowPlacement::measure() {
    const auto* screen = window->screen();
    if (!screen || rescaling)
        return;
    if (room.value() != screen->availableSize()) {
        room = screen->availableSize();
        limit();
    }
    // Window systems don't report that a window is tiled, but it has the width or height of the screen then.
    const auto size = sizeNow();
    const bool tiled = size.width() >= room.value().width() || size.height() >= room.value().height();
    const bool isLarge = window->windowStates() & (Qt::WindowMaximized | Qt::WindowFullScreen);
    floating = !tiled && !isLarge;
    // Some desktops report that a window is restored before they resize it.
    const bool isStillLarge =
        fills && size.width() >= room.value().width() && size.height() >= room.value().height();
    const bool filled = isLarge || isStillLarge;
    if (fills != filled) {
        fills = filled;
        updateMargin();
    }
    if (floating && clear && clear->isSettled()) {
        // When a window is maximised on one screen and restored on another one, GNOME restores the number of
        // its pixels, even if the scale is different.
        if (std::exchange(usualScale, scale) != scale && !usual.isEmpty())
            return restoreSize(usual, QRectF(window->geometry()).center());
        usual = sizeNow();
    }
    saveGeometrySoon();
}

void WindowPlacement::limit() {
    if (!window)
        return;
    // Otherwise, the window system enlarges the window from its upper left corner.
    if (const auto size = sizeNow(); minimumSize() != minimumSize().boundedTo(size))
        resize(minimumSize().expandedTo(size));
    setMinimumSizes(minimumSize(), margin);
}

void WindowPlacement::setMinimumSizes(const QSize& size, int around) {
    window->setMinimumSize(size.grownBy({around, around, around, around}));
}

void WindowPlacement::resize(const QSizeF& wanted) {
    if (!window)
        return;
    const auto size = (wanted.isEmpty() ? minimumContentSize.value() : wanted).toSize().boundedTo(room);
    // The size is empty while one page replaces another.
    if (size.isEmpty())
        return;
    requestedSize = size;
    setMinimumSizes(minimumContentSize.value().toSize().boundedTo(size), margin);
    if (!window->isVisible())
        return window->resize(size.grownBy({margin, margin, margin, margin}));
    if (const auto content = WindowMargin::content(*window.value()); content != placed)
        middle = QRectF(content).center();
    placed = inside({(middle - QPointF(size.width(), size.height()) / 2).toPoint(), size}, *window->screen());
    WindowMargin::place(*window.value(), placed);
}

#include "moc_WindowPlacement.cpp"
