#include "ButtonKeys.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QQuickItem>

void ButtonKeys::componentComplete() {
    parent()->installEventFilter(this);
    auto* const button = qobject_cast<QQuickItem*>(parent());
    connect(button, &QQuickItem::enabledChanged, this, [button] {
        if (button->isEnabled())
            return;
        QHoverEvent leave(QEvent::HoverLeave, QPointF(), QPointF(), QPointF());
        QCoreApplication::sendEvent(button, &leave);
    });
}

bool ButtonKeys::eventFilter(QObject* button, QEvent* event) {
    if (event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease)
        return false;
    auto& key = static_cast<QKeyEvent&>(*event);
    // The button was hidden while it had the focus. Leave the key to the page.
    if (!button->property("visible").toBool()) {
        key.ignore();
        return true;
    }
    if (key.key() != Qt::Key_Return && key.key() != Qt::Key_Enter)
        return false;
    // Shortcuts such as Ctrl+Return belong to the page.
    if (key.modifiers() & ~Qt::KeypadModifier)
        return false;
    QKeyEvent space(key.type(), Qt::Key_Space, Qt::NoModifier, QStringLiteral(" "), key.isAutoRepeat());
    QCoreApplication::sendEvent(button, &space);
    key.setAccepted(space.isAccepted());
    return true;
}

#include "moc_ButtonKeys.cpp"
