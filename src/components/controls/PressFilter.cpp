#include "PressFilter.h"

#include <QEvent>

bool PressFilter::eventFilter(QObject* receiver, QEvent* event) {
    if (event->type() == QEvent::MouseMove && receiver == ignored)
        return true;
    const bool isIgnored = ignores(*receiver, *event);
    if (event->type() == QEvent::MouseButtonPress)
        ignored = isIgnored ? receiver : nullptr;
    return isIgnored;
}
