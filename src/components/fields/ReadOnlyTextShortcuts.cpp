#include "ReadOnlyTextShortcuts.h"

#include <QKeyEvent>

ReadOnlyTextShortcuts::ReadOnlyTextShortcuts() {
    text.onChange(this, [this] { text->installEventFilter(this); });
}

bool ReadOnlyTextShortcuts::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::ShortcutOverride)
        return false;
    const auto* const key = static_cast<QKeyEvent*>(event);
    event->setAccepted(key->matches(QKeySequence::Copy) || key->matches(QKeySequence::SelectAll));
    return true;
}

#include "moc_ReadOnlyTextShortcuts.cpp"
