#include "LauncherBadge.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QGuiApplication>

void setLauncherBadge(int number) {
    auto update =
        QDBusMessage::createSignal("/com/vyn/VynOS/Badge", "com.canonical.Unity.LauncherEntry", "Update");
    update << QStringLiteral("application://%1.desktop").arg(QGuiApplication::desktopFileName())
           << QVariantMap{{"count", qint64(number)}, {"count-visible", number > 0}};
    QDBusConnection::sessionBus().send(update);
}
