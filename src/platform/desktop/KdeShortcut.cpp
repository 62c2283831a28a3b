#include "KdeShortcut.h"

#include "BusCall.h"

#include <QDBusArgument>
#include <QDBusObjectPath>
#include <QGuiApplication>

namespace {

const auto service = QStringLiteral("org.kde.kglobalaccel");

QDBusMessage request(const QString& method) {
    return QDBusMessage::createMethodCall(service, "/kglobalaccel", "org.kde.KGlobalAccel", method);
}

} // namespace

KdeShortcut::KdeShortcut()
    : bus(QDBusConnection::sessionBus()) {}

KdeShortcut::~KdeShortcut() {
    // Deactivate the shortcut instead of removing it, so that KDE remembers which keys the person has chosen.
    if (!action.isEmpty())
        bus.send(request("setInactive") << action);
}

Task<bool> KdeShortcut::begin(QKeyCombination keys, QString title) {
    // Use the same name for the installed program and a local build: KDE reserves the keys for the first name
    // that asks, even while that program isn't running.
    action = {"vyn-os", "open", QGuiApplication::applicationDisplayName(), title};
    constexpr uint present = 2;
    constexpr uint standard = 8;
    const auto wanted = QVariant::fromValue(QList{keys.toCombined()});
    try {
        co_await callOnBus(bus, request("doRegister") << action);
        co_await callOnBus(bus, request("setShortcut") << action << wanted << standard);
        const auto given = co_await callOnBus(bus, request("setShortcut") << action << wanted << present);
        const auto place = co_await callOnBus(bus, request("getComponent") << action.constFirst());
        bus.connect(service, place.value(0).value<QDBusObjectPath>().path(), "org.kde.kglobalaccel.Component",
                    "globalShortcutPressed", this, SLOT(handlePress(QString, QString)));
        const auto held = qdbus_cast<QList<int>>(given.value(0));
        bound = std::ranges::any_of(held, [](int key) { return key != 0; });
    } catch (const BusFailure&) {
    }
    co_return bound;
}

void KdeShortcut::handlePress(const QString& program, const QString& name) {
    if (program == action[0] && name == action[1])
        Q_EMIT pressed();
}

#include "moc_KdeShortcut.cpp"
