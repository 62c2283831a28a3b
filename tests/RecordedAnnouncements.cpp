#include "RecordedAnnouncements.h"

#include <QAccessible>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

QAccessible::UpdateHandler before = nullptr;

void hear(QAccessibleEvent* event) {
    if (event->type() != QAccessible::ObjectShow && event->type() != QAccessible::Focus)
        return;
    const auto* const told = event->accessibleInterface();
    if (!told)
        return;
    if (event->type() == QAccessible::Focus)
        RecordedAnnouncements::reached += told->text(QAccessible::Name);
    else if (told->role() == QAccessible::Notification)
        RecordedAnnouncements::words += told->text(QAccessible::Name);
}

} // namespace

QStringList RecordedAnnouncements::words;
QStringList RecordedAnnouncements::reached;

RecordedAnnouncements::RecordedAnnouncements() {
    words.clear();
    reached.clear();
    // Qt only sends these events if a screen reader is active.
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(true);
    before = QAccessible::installUpdateHandler(hear);
}

RecordedAnnouncements::~RecordedAnnouncements() {
    QAccessible::installUpdateHandler(before);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);
}
