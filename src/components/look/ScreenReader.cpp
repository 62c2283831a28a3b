#include "ScreenReader.h"

#include <QAccessible>

void ScreenReader::follow(QQuickItem* marked) const {
    if (!marked || !QAccessible::isActive())
        return;
    // After what is around it, which may only be getting the keyboard.
    QMetaObject::invokeMethod(
        marked,
        [marked] {
            QAccessibleEvent event(marked, QAccessible::Focus);
            QAccessible::updateAccessibility(&event);
        },
        Qt::QueuedConnection);
}

#include "moc_ScreenReader.cpp"
