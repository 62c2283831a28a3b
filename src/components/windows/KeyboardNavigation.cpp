#include "KeyboardNavigation.h"

#include "UserInput.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QSet>
#include <QTimer>
#include <algorithm>
#include <array>

namespace {

bool hasRing(const QQuickItem* item) {
    return item && item->property("visualFocus").toBool();
}

/// Returns whether the item got the focus by keyboard. Text fields have no `visualFocus`, only a reason.
bool isReached(const QQuickItem& item) {
    const int reason = item.property("focusReason").toInt();
    return hasRing(&item) || reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason;
}

/// Returns how far a list has to scroll to show the range from `start` to `end`. A range that fills the list
/// counts as visible.
double scrollDistance(double start, double end, double length) {
    if (start <= 0 && end >= length)
        return 0;
    return start < 0 ? start : std::max(0.0, std::min(start, end - length));
}

void reveal(const QQuickItem& item, QQuickItem& list) {
    // The list only estimates the position of its end while there are rows that it hasn't created.
    const auto* footer = list.property("footerItem").value<QQuickItem*>();
    if (footer && footer->isAncestorOf(&item)) {
        QMetaObject::invokeMethod(&list, "positionViewAtEnd");
        return;
    }
    const auto place = item.mapRectToItem(&list, item.boundingRect());
    const double x = scrollDistance(place.left(), place.right(), list.width());
    const double y = scrollDistance(place.top(), place.bottom(), list.height());
    if (x != 0)
        list.setProperty("contentX", list.property("contentX").toDouble() + x);
    if (y != 0)
        list.setProperty("contentY", list.property("contentY").toDouble() + y);
}

/// Returns the focused item. If it is disabled for a moment, only the focus scope around it has the active
/// focus, but remembers the item.
QQuickItem* placeIn(const QQuickWindow& window) {
    auto* item = window.activeFocusItem();
    while (item && item->isFocusScope() && item->scopedFocusItem())
        item = item->scopedFocusItem();
    return item;
}

/// Returns the sheet or other popup that contains the item, or null.
QObject* pageOf(const QQuickItem& item) {
    for (const auto* around = &item; around; around = around->parentItem())
        if (auto* const page = around->parent(); page && page->inherits("QQuickPopup"))
            return page;
    return nullptr;
}

/// Returns whether the focus may be moved to an item automatically. This excludes destructive buttons, which
/// could be pressed by mistake.
bool isSafe(const QQuickItem& item) {
    return item.isVisible() && item.isEnabled() && !item.property("destructive").toBool();
}

/// Returns the next tab stop on the same page, or null.
QQuickItem* stopFrom(QQuickItem& item, bool forward) {
    const auto* const page = pageOf(item);
    QSet<const QQuickItem*> passed;
    auto* stop = item.nextItemInFocusChain(forward);
    for (; !passed.contains(stop); stop = stop->nextItemInFocusChain(forward)) {
        if (stop->activeFocusOnTab() && isSafe(*stop) && pageOf(*stop) == page)
            return stop;
        passed.insert(stop);
    }
    return nullptr;
}

/// Returns the button that Return presses on the item's page if nothing else handles the key.
QQuickItem* mainButtonFor(const QQuickItem& item) {
    const auto* const page = pageOf(item);
    auto* const button = page ? page->property("mainButton").value<QQuickItem*>() : nullptr;
    return button && isSafe(*button) ? button : nullptr;
}

/// Returns the item that gets the focus after another one has disappeared. `around` is the innermost visible
/// item that contained it.
QQuickItem* neighbourOf(QQuickItem& gone, const QQuickItem* around) {
    const std::array stops{stopFrom(gone, true), stopFrom(gone, false)};
    const auto within = [&]() -> QQuickItem* {
        const auto stop =
            std::ranges::find_if(stops, [&](auto* stop) { return stop && around->isAncestorOf(stop); });
        return stop == stops.end() ? nullptr : *stop;
    };
    if (auto* const near = within())
        return near;
    if (auto* const button = mainButtonFor(gone))
        return button;
    while ((around = around->parentItem()))
        if (auto* const far = within())
            return far;
    return nullptr;
}

} // namespace

void KeyboardNavigation::setWindow(QQuickWindow* newWindow) {
    // Create `UserInput` now, so that it gets the first press, too.
    UserInput::shared();
    window = newWindow;
    window->installEventFilter(this);
    connect(window, &QWindow::activeChanged, this, &KeyboardNavigation::restoreFocusRing);
    connect(window, &QQuickWindow::activeFocusItemChanged, this, &KeyboardNavigation::follow);
}

bool KeyboardNavigation::eventFilter(QObject* watched, QEvent* event) {
    switch (event->type()) {
    case QEvent::FocusOut:
        itemWithFocusRing = hasRing(window->activeFocusItem()) ? window->activeFocusItem() : nullptr;
        return false;
    case QEvent::KeyPress:
        disconnect(returning);
        return pressMenuKey(static_cast<QKeyEvent&>(*event));
    case QEvent::KeyRelease:
        return pressMenuKey(static_cast<QKeyEvent&>(*event));
    default:
        return QObject::eventFilter(watched, event);
    }
}

bool KeyboardNavigation::pressMenuKey(QKeyEvent& key) {
    if (key.key() != Qt::Key_F10 || key.modifiers() != Qt::ShiftModifier)
        return false;
    QKeyEvent menu(key.type(), Qt::Key_Menu, Qt::NoModifier, {}, key.isAutoRepeat());
    QCoreApplication::sendEvent(window, &menu);
    key.setAccepted(menu.isAccepted());
    return true;
}

void KeyboardNavigation::restoreFocusRing() {
    if (window->isActive() && itemWithFocusRing && itemWithFocusRing == window->activeFocusItem())
        itemWithFocusRing->setProperty("focusReason", Qt::TabFocusReason);
}

void KeyboardNavigation::moveFocus(bool forward) {
    if (auto* const from = placeIn(*window))
        from->nextItemInFocusChain(forward)->forceActiveFocus(forward ? Qt::TabFocusReason
                                                                      : Qt::BacktabFocusReason);
}

void KeyboardNavigation::follow() {
    disconnect(vanishing);
    auto* const item = placeIn(*window);
    if (!item)
        return;
    // Don't scroll to an item that gets the focus back: the person may have scrolled since, or is reading the
    // result of the button.
    const bool isBack = item == waiting;
    if (item != window->activeFocusItem()) {
        waiting = item;
    } else if (item->activeFocusOnTab()) {
        if (ring && item == waiting)
            item->setProperty("focusReason", Qt::TabFocusReason);
        waiting.clear();
        ring = hasRing(item);
    }
    // Do this later: the item's replacement may not exist yet, or may take the focus itself.
    vanishing = connect(item, &QQuickItem::visibleChanged, this, &KeyboardNavigation::leaveHiddenItem,
                        Qt::QueuedConnection);
    // A page that opens gets the focus before it is visible.
    if (!item->isVisible())
        QTimer::singleShot(100, this, &KeyboardNavigation::leaveHiddenItem);
    if (isBack || !isReached(*item))
        return;
    const auto* shown = item;
    for (auto* around = item->parentItem(); around; around = around->parentItem()) {
        if (!around->inherits("QQuickFlickable"))
            continue;
        reveal(*shown, *around);
        if (shown->height() > around->height())
            shown = around;
    }
}

void KeyboardNavigation::leaveHiddenItem() {
    auto* const gone = placeIn(*window);
    if (!gone || gone->isVisible())
        return;
    // Focus scopes that were hidden with the item remember it until they are shown again.
    auto* outermost = gone;
    auto* around = gone->parentItem();
    for (; around && !around->isVisible(); around = around->parentItem())
        if (around->isFocusScope())
            outermost = around;
    if (!around)
        return;
    // The items next to it may be disabled for a moment, too.
    if (!gone->parentItem()->isEnabled()) {
        disconnect(vanishing);
        vanishing = connect(gone->parentItem(), &QQuickItem::enabledChanged, this,
                            &KeyboardNavigation::leaveHiddenItem, Qt::QueuedConnection);
        return;
    }
    const auto reason = ring ? Qt::TabFocusReason : Qt::OtherFocusReason;
    auto* const next = neighbourOf(*gone, around);
    // Only move the focus to a button if its ring is visible. Otherwise, nobody knows what a key presses.
    if (next && (ring || !next->inherits("QQuickAbstractButton")))
        next->forceActiveFocus(reason);
    else
        outermost->setFocus(false);
    // If the item appears again before the next key press, it gets the focus back.
    disconnect(returning);
    returning = connect(gone, &QQuickItem::visibleChanged, this,
                        [this, gone, reason, left = window->activeFocusItem()] {
                            if (!gone->isVisible() || window->activeFocusItem() != left)
                                return;
                            waiting = gone;
                            gone->forceActiveFocus(reason);
                        });
}

#include "moc_KeyboardNavigation.cpp"
