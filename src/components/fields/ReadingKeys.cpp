#include "ReadingKeys.h"

#include <QKeyEvent>

ReadingKeys::ReadingKeys() {
    change = text.addNotifier([this] { text->installEventFilter(this); });
}

bool ReadingKeys::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::ShortcutOverride)
        return false;
    const auto* const key = static_cast<QKeyEvent*>(event);
    event->setAccepted(key->matches(QKeySequence::Copy) || key->matches(QKeySequence::SelectAll));
    return true;
}

#include "moc_ReadingKeys.cpp"
