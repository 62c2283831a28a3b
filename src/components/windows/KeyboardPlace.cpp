#include "KeyboardPlace.h"

#include <algorithm>

namespace {

bool hasRing(const QQuickItem* item) {
    return item && item->property("visualFocus").toBool();
}

/// How far a list has to scroll to show what lies from `start` to `end`.
double way(double start, double end, double length) {
    return start < 0 ? start : std::max(0.0, std::min(start, end - length));
}

void reveal(const QQuickItem& item, QQuickItem& list) {
    // Where the end lies is only estimated while rows are missing.
    const auto* footer = list.property("footerItem").value<QQuickItem*>();
    if (footer && footer->isAncestorOf(&item)) {
        QMetaObject::invokeMethod(&list, "positionViewAtEnd");
        return;
    }
    const auto place = item.mapRectToItem(&list, item.boundingRect());
    const double x = way(place.left(), place.right(), list.width());
    const double y = way(place.top(), place.bottom(), list.height());
    if (x != 0)
        list.setProperty("contentX", list.property("contentX").toDouble() + x);
    if (y != 0)
        list.setProperty("contentY", list.property("contentY").toDouble() + y);
}

} // namespace

void KeyboardPlace::setWindow(QQuickWindow* newWindow) {
    window = newWindow;
    window->installEventFilter(this);
    connect(window, &QWindow::activeChanged, this, &KeyboardPlace::comeBack);
    connect(window, &QQuickWindow::activeFocusItemChanged, this, &KeyboardPlace::follow);
}

bool KeyboardPlace::eventFilter(QObject* watched, QEvent* event) {
    if (event->type() == QEvent::FocusOut)
        ringed = hasRing(window->activeFocusItem()) ? window->activeFocusItem() : nullptr;
    return QObject::eventFilter(watched, event);
}

void KeyboardPlace::comeBack() {
    if (window->isActive() && ringed && ringed == window->activeFocusItem())
        ringed->setProperty("focusReason", Qt::TabFocusReason);
}

void KeyboardPlace::goOn(bool forward) {
    if (auto* const from = window->activeFocusItem())
        from->nextItemInFocusChain(forward)->forceActiveFocus(forward ? Qt::TabFocusReason
                                                                      : Qt::BacktabFocusReason);
}

void KeyboardPlace::follow() {
    disconnect(vanishing);
    auto* const item = window->activeFocusItem();
    if (!item)
        return;
    // Later: what takes its place may not be there yet, or takes the keyboard itself.
    vanishing =
        connect(item, &QQuickItem::visibleChanged, this, &KeyboardPlace::leaveVanished, Qt::QueuedConnection);
    if (!hasRing(item))
        return;
    for (auto* around = item->parentItem(); around; around = around->parentItem()) {
        if (around->inherits("QQuickItemView"))
            reveal(*item, *around);
    }
}

void KeyboardPlace::leaveVanished() {
    auto* const gone = window->activeFocusItem();
    if (!gone || gone->isVisible())
        return;
    const auto* around = gone->parentItem();
    while (around && !around->isVisible())
        around = around->parentItem();
    if (!around)
        return;
    for (const bool forward : {true, false}) {
        auto* const next = gone->nextItemInFocusChain(forward);
        if (next != gone && around->isAncestorOf(next)) {
            next->forceActiveFocus(hasRing(gone) ? Qt::TabFocusReason : Qt::OtherFocusReason);
            return;
        }
    }
}

#include "moc_KeyboardPlace.cpp"
