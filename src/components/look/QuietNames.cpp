#include "QuietNames.h"

#include <QAccessible>
#include <QtQuick/private/qquickitem_p.h>

namespace {

bool isOfSomethingNew(const QAccessibleEvent& event) {
    if (event.type() != QAccessible::NameChanged && event.type() != QAccessible::DescriptionChanged)
        return false;
    auto* const item = qobject_cast<QQuickItem*>(event.object());
    return item && !QQuickItemPrivate::get(item)->componentComplete;
}

void tellReaders(QAccessibleEvent* event) {
    if (isOfSomethingNew(*event))
        return;
    // Qt goes its own way only while nobody listens.
    QAccessible::installUpdateHandler(nullptr);
    QAccessible::updateAccessibility(event);
    QAccessible::installUpdateHandler(tellReaders);
}

} // namespace

void tellReadersOnlyOfChanges() {
    QAccessible::installUpdateHandler(tellReaders);
}
