#include "Announced.h"

#include <QAccessible>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

void hear(QAccessibleEvent* event) {
    if (event->type() != QAccessible::ObjectShow)
        return;
    const auto* const shown = event->accessibleInterface();
    if (shown && shown->role() == QAccessible::Notification)
        Announced::words += shown->text(QAccessible::Name);
}

} // namespace

QStringList Announced::words;

Announced::Announced() {
    words.clear();
    // Qt tells nothing before a reader has started.
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(true);
    QAccessible::installUpdateHandler(hear);
}

Announced::~Announced() {
    QAccessible::installUpdateHandler(nullptr);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);
}
