#include "AccessibleNameChanges.h"

#include <QAccessible>
#include <QQuickWindow>
#include <QtQuick/private/qquickitem_p.h>

namespace {

/// Returns whether the item or the view around it is still being created. Controls get their names after they
/// are complete themselves.
bool isBeingCreated(const QQuickItem* item) {
    while (item && QQuickItemPrivate::get(item)->componentComplete)
        item = item->parentItem();
    return item != nullptr;
}

/// Returns whether the event is about an item that is still being created, or isn't in a window.
bool isOfSomethingNew(const QAccessibleEvent& event) {
    auto* const item = qobject_cast<QQuickItem*>(event.object());
    if (!item)
        return false;
    switch (event.type()) {
    case QAccessible::NameChanged:
    case QAccessible::DescriptionChanged:
        return isBeingCreated(item);
    case QAccessible::ObjectShow:
    case QAccessible::ObjectHide:
        return !item->window() || !QQuickItemPrivate::get(item)->componentComplete;
    default:
        return false;
    }
}

/// Qt 6.4 reports changed names and descriptions in a form that Orca can't read. If they belong to the
/// focused button, which was probably just pressed, the window announces them instead.
void announceChange(const QAccessibleEvent& event) {
    const bool isName = event.type() == QAccessible::NameChanged;
    auto* const item = qobject_cast<QQuickItem*>(event.object());
    if ((!isName && event.type() != QAccessible::DescriptionChanged) || !item || !item->window() ||
        item != item->window()->activeFocusItem())
        return;
    const auto* const spoken = QAccessible::queryAccessibleInterface(item);
    if (spoken && spoken->role() == QAccessible::Button)
        QMetaObject::invokeMethod(
            item->window(), "announce", Qt::QueuedConnection,
            Q_ARG(QString, spoken->text(isName ? QAccessible::Name : QAccessible::Description)));
}

void updateScreenReaders(QAccessibleEvent* event) {
    if (isOfSomethingNew(*event))
        return;
    announceChange(*event);
    // With a handler installed, Qt only calls the handler. Remove it for a moment to run Qt's own code.
    QAccessible::installUpdateHandler(nullptr);
    QAccessible::updateAccessibility(event);
    QAccessible::installUpdateHandler(updateScreenReaders);
}

} // namespace

void announceOnlyChangedNames() {
    QAccessible::installUpdateHandler(updateScreenReaders);
}
