#include "ScreenReader.h"

#include <QAccessible>

bool ScreenReader::listens() const {
    return QAccessible::isActive();
}

void ScreenReader::follow(QQuickItem* marked) const {
    if (!marked || !QAccessible::isActive())
        return;
    // Report it later than the list around it, which may only just be getting the focus.
    QMetaObject::invokeMethod(
        marked,
        [marked] {
            QAccessibleEvent event(marked, QAccessible::Focus);
            QAccessible::updateAccessibility(&event);
        },
        Qt::QueuedConnection);
}

QString ScreenReader::nameOf(QQuickItem* item) const {
    const auto* const spoken = QAccessible::queryAccessibleInterface(item);
    return spoken ? spoken->text(QAccessible::Name) : QString();
}

QString ScreenReader::headingOn(QQuickItem* page) const {
    if (!page || !page->isVisible())
        return {};
    for (auto* const part : page->childItems()) {
        const auto* const spoken = QAccessible::queryAccessibleInterface(part);
        const bool leads = part->isVisible() && spoken && spoken->role() == QAccessible::Heading;
        if (const auto heading = leads ? nameOf(part) : headingOn(part); !heading.isEmpty())
            return heading;
    }
    return {};
}

#include "moc_ScreenReader.cpp"
