#include "ScreenRegion.h"

#include "ScreenWindows.h"

#include <QCursor>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <QStyleHints>
#include <algorithm>

namespace {

/// A label in the style of a tooltip. It is always light on dark, so that it is readable on any screen.
struct Note {
    QString text;
    QFont font;
    QSizeF size;

    explicit Note(const QString& text)
        : text(text) {
        font.setPixelSize(12);
        const QFontMetricsF letters(font);
        size = {std::ceil(letters.horizontalAdvance(text)) + 18, std::ceil(letters.height()) + 12};
    }

    void paint(QPainter& painter, QPointF place) const {
        const QRectF plate(place, size);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(0x2A2C33));
        painter.drawRoundedRect(plate, 7, 7);
        painter.setPen(Qt::white);
        painter.setFont(font);
        painter.drawText(plate, Qt::AlignCenter, text);
    }
};

} // namespace

ScreenRegion::ScreenRegion(QScreen& screen, QPixmap picture, Choose choose)
    : picture(std::move(picture))
    , choose(std::move(choose)) {
    setTitle(QCoreApplication::translate("ScreenRegion", "Select an area or a window"));
    // A window manager might not let the window cover the panels.
    setFlags(Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::BypassWindowManagerHint);
    setScreen(&screen);
    setGeometry(screen.geometry());
    setCursor(Qt::CrossCursor);
    pointer = QPointF(QCursor::pos(&screen) - screen.geometry().topLeft());
    const QRect whole({0, 0}, this->picture.size());
    for (const auto& window : screenWindows())
        if (const auto part = window.translated(-screen.geometry().topLeft()) & whole; !part.isEmpty())
            windows.append(part);
}

QString ScreenRegion::hint() {
    return QCoreApplication::translate("ScreenRegion", "Drag over an area or click a window. Esc cancels.");
}

void ScreenRegion::exposeEvent(QExposeEvent* event) {
    QRasterWindow::exposeEvent(event);
    // Windows that bypass the window manager don't get the focus, so grab the keyboard.
    if (isExposed())
        setKeyboardGrabEnabled(true);
}

QRect ScreenRegion::chosen() const {
    const QRect whole({0, 0}, picture.size());
    const auto scale = picture.devicePixelRatio();
    if (isDrawing)
        return QRectF(*start * scale, pointer * scale).normalized().toAlignedRect() & whole;
    const auto under = std::ranges::find_if(
        windows, [&](const QRect& window) { return window.contains((pointer * scale).toPoint()); });
    return under == windows.end() ? whole : *under;
}

void ScreenRegion::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.drawPixmap(0, 0, picture);
    const auto scale = picture.devicePixelRatio();
    const auto region = chosen();
    const QRectF shown(QPointF(region.topLeft()) / scale, QSizeF(region.size()) / scale);
    // Darken everything outside of the area. Its black and white frame is visible on any background.
    painter.setClipRegion(QRegion(QRect({}, size())) - shown.toRect());
    painter.fillRect(QRect({}, size()), QColor(0, 0, 0, 115));
    painter.setClipping(false);
    painter.setPen(QColor(0, 0, 0, 90));
    painter.drawRect(shown.adjusted(-1, -1, 1, 1));
    painter.setPen(Qt::white);
    painter.drawRect(shown);

    const Note note(hint());
    note.paint(painter, {std::round((width() - note.size.width()) / 2), 10});
    const Note measure(QStringLiteral("%1 × %2").arg(region.width()).arg(region.height()));
    // Place the size below the area. Without enough room, place it above the area, or inside.
    auto y = shown.bottom() + 14;
    if (y + measure.size.height() > height())
        y = shown.top() - 14 - measure.size.height();
    if (y < 0)
        y = shown.bottom() - 14 - measure.size.height();
    const auto x = std::max(0.0, shown.right() - measure.size.width());
    measure.paint(painter, {std::round(x), std::round(y)});
}

void ScreenRegion::point(const QMouseEvent& event) {
    pointer = event.position();
    if (start && (pointer - *start).manhattanLength() >= QGuiApplication::styleHints()->startDragDistance())
        isDrawing = true;
    update();
}

void ScreenRegion::mousePressEvent(QMouseEvent* event) {
    if (event->button() == Qt::LeftButton)
        start = event->position();
    point(*event);
}

void ScreenRegion::mouseMoveEvent(QMouseEvent* event) {
    point(*event);
}

void ScreenRegion::mouseReleaseEvent(QMouseEvent* event) {
    if (event->button() != Qt::LeftButton || !start)
        return;
    point(*event);
    finish(chosen());
}

void ScreenRegion::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape)
        choose({});
    else if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        finish(chosen());
}

void ScreenRegion::finish(const QRect& region) {
    auto taken = picture.copy(region).toImage();
    taken.setDevicePixelRatio(1);
    choose(taken);
}
