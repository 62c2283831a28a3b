#include "Announced.h"

#include <QAccessible>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

void hear(QAccessibleEvent* event) {
    if (event->type() != QAccessible::ObjectShow && event->type() != QAccessible::Focus)
        return;
    const auto* const told = event->accessibleInterface();
    if (!told)
        return;
    if (event->type() == QAccessible::Focus)
        Announced::reached += told->text(QAccessible::Name);
    else if (told->role() == QAccessible::Notification)
        Announced::words += told->text(QAccessible::Name);
}

} // namespace

QStringList Announced::words;
QStringList Announced::reached;

Announced::Announced() {
    words.clear();
    reached.clear();
    // Qt only sends these events if a screen reader is active.
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(true);
    QAccessible::installUpdateHandler(hear);
}

Announced::~Announced() {
    QAccessible::installUpdateHandler(nullptr);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);
}
