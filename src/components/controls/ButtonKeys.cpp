#include "ButtonKeys.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <utility>

namespace {

/// `visualFocus` tells nothing any longer once the focus is on its way.
bool isByKey(const QObject& button) {
    const auto reason = button.property("focusReason").value<Qt::FocusReason>();
    return reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason ||
           reason == Qt::ShortcutFocusReason;
}

} // namespace

bool ButtonKeys::eventFilter(QObject* button, QEvent* event) {
    switch (event->type()) {
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return press(button, *static_cast<QKeyEvent*>(event));
    case QEvent::FocusOut:
        hadRing = !button->property("enabled").toBool() && isByKey(*button);
        return false;
    case QEvent::FocusIn:
        return comeBack(button, static_cast<QFocusEvent*>(event)->reason());
    default:
        return false;
    }
}

bool ButtonKeys::press(QObject* button, QKeyEvent& key) {
    if (key.key() != Qt::Key_Return && key.key() != Qt::Key_Enter)
        return false;
    // A combination such as Ctrl Return belongs to the page.
    if (key.modifiers() & ~Qt::KeypadModifier)
        return false;
    QKeyEvent space(key.type(), Qt::Key_Space, Qt::NoModifier, QStringLiteral(" "), key.isAutoRepeat());
    QCoreApplication::sendEvent(button, &space);
    key.setAccepted(space.isAccepted());
    return true;
}

bool ButtonKeys::comeBack(QObject* button, Qt::FocusReason reason) {
    if (!std::exchange(hadRing, false) || reason != Qt::OtherFocusReason)
        return false;
    QFocusEvent byKey(QEvent::FocusIn, Qt::TabFocusReason);
    QCoreApplication::sendEvent(button, &byKey);
    return true;
}

#include "moc_ButtonKeys.cpp"
