#include "TestScreenReader.h"

#include <QDBusMessage>

namespace {

const auto name = QStringLiteral("org.a11y.Bus");
const auto path = QStringLiteral("/org/a11y/bus");

} // namespace

TestScreenReader::TestScreenReader()
    : bus(QDBusConnection::connectToBus(QDBusConnection::SessionBus, name)) {
    bus.registerObject(path, this, QDBusConnection::ExportAllProperties);
    bus.registerService(name);
}

TestScreenReader::~TestScreenReader() {
    stop();
    bus.unregisterService(name);
    QDBusConnection::disconnectFromBus(name);
}

void TestScreenReader::stop() {
    isRunning = false;
    auto change = QDBusMessage::createSignal(path, "org.freedesktop.DBus.Properties", "PropertiesChanged");
    change << "org.a11y.Status" << QVariantMap{{"ScreenReaderEnabled", false}} << QStringList();
    bus.send(change);
}

#include "moc_TestScreenReader.cpp"
