#include "ScreenReader.h"

#include <QAccessible>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusServiceWatcher>

namespace {

constexpr auto busOwner = "org.a11y.Bus";
constexpr auto busPath = "/org/a11y/bus";
constexpr auto properties = "org.freedesktop.DBus.Properties";
constexpr auto status = "org.a11y.Status";

} // namespace

ScreenReader::ScreenReader(QObject* parent)
    : QObject(parent) {
    auto bus = QDBusConnection::sessionBus();
    bus.connect(busOwner, busPath, properties, "PropertiesChanged", {status}, QString(), this,
                SLOT(askDesktop()));
    // Some desktops only start the service together with a screen reader.
    auto* const start =
        new QDBusServiceWatcher(busOwner, bus, QDBusServiceWatcher::WatchForRegistration, this);
    connect(start, &QDBusServiceWatcher::serviceRegistered, this, &ScreenReader::askDesktop);
    askDesktop();
}

/// Don't use `QAccessible::isActive()`, which is true on some desktops without a screen reader.
void ScreenReader::askDesktop() {
    auto request = QDBusMessage::createMethodCall(busOwner, busPath, properties, "Get");
    request << status << "ScreenReaderEnabled";
    request.setAutoStartService(false);
    auto* const watcher = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(request), this);
    connect(watcher, &QDBusPendingCallWatcher::finished, this, [this, watcher] {
        watcher->deleteLater();
        running = QDBusPendingReply<QVariant>(*watcher).value().toBool();
    });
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
