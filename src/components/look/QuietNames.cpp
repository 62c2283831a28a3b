#include "QuietNames.h"

#include <QAccessible>
#include <QQuickWindow>
#include <QtQuick/private/qquickitem_p.h>

namespace {

/// Readers don't know it yet, or no longer.
bool isOfSomethingNew(const QAccessibleEvent& event) {
    auto* const item = qobject_cast<QQuickItem*>(event.object());
    if (!item)
        return false;
    switch (event.type()) {
    case QAccessible::NameChanged:
    case QAccessible::DescriptionChanged:
        return !QQuickItemPrivate::get(item)->componentComplete;
    case QAccessible::ObjectShow:
    case QAccessible::ObjectHide:
        return !item->window() || !QQuickItemPrivate::get(item)->componentComplete;
    default:
        return false;
    }
}

/// Qt 6.4 hands on another name or description in a way that Orca can't read. Those of the button that was
/// just pressed are said aloud.
void sayChange(const QAccessibleEvent& event) {
    const bool isName = event.type() == QAccessible::NameChanged;
    auto* const item = qobject_cast<QQuickItem*>(event.object());
    if ((!isName && event.type() != QAccessible::DescriptionChanged) || !item || !item->window() ||
        item != item->window()->activeFocusItem())
        return;
    const auto* const spoken = QAccessible::queryAccessibleInterface(item);
    if (spoken && spoken->role() == QAccessible::Button)
        QMetaObject::invokeMethod(
            item->window(), "tell", Qt::QueuedConnection,
            Q_ARG(QString, spoken->text(isName ? QAccessible::Name : QAccessible::Description)));
}

void tellReaders(QAccessibleEvent* event) {
    if (isOfSomethingNew(*event))
        return;
    sayChange(*event);
    // Qt goes its own way only while nobody listens.
    QAccessible::installUpdateHandler(nullptr);
    QAccessible::updateAccessibility(event);
    QAccessible::installUpdateHandler(tellReaders);
}

} // namespace

void tellReadersOnlyOfChanges() {
    QAccessible::installUpdateHandler(tellReaders);
}
