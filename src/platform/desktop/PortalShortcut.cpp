#include "PortalShortcut.h"

#include "BusCall.h"

#include <QDBusArgument>
#include <QDBusMetaType>
#include <QUuid>

namespace {

const auto portal = QStringLiteral("org.freedesktop.portal.Desktop");
const auto portalPath = QStringLiteral("/org/freedesktop/portal/desktop");
const auto shortcuts = QStringLiteral("org.freedesktop.portal.GlobalShortcuts");
const auto requests = QStringLiteral("org.freedesktop.portal.Request");

struct Shortcut {
    QString id;
    QVariantMap options;
};

QDBusArgument& operator<<(QDBusArgument& argument, const Shortcut& shortcut) {
    argument.beginStructure();
    argument << shortcut.id << shortcut.options;
    argument.endStructure();
    return argument;
}
const QDBusArgument& operator>>(const QDBusArgument& argument, Shortcut& shortcut) {
    argument.beginStructure();
    argument >> shortcut.id >> shortcut.options;
    argument.endStructure();
    return argument;
}

/// Returns the keys in the portal's format, such as "CTRL+SHIFT+space".
QString triggerFor(QKeyCombination keys) {
    QString trigger;
    for (const auto& [modifier, name] : {std::pair(Qt::ControlModifier, "CTRL+"),
                                         {Qt::AltModifier, "ALT+"},
                                         {Qt::ShiftModifier, "SHIFT+"},
                                         {Qt::MetaModifier, "LOGO+"}}) {
        if (keys.keyboardModifiers() & modifier)
            trigger += name;
    }
    return trigger +
           (keys.key() == Qt::Key_Space ? QStringLiteral("space") : QString(QChar(keys.key()).toLower()));
}

} // namespace

PortalShortcut::PortalShortcut()
    : bus(QDBusConnection::sessionBus()) {}

PortalShortcut::~PortalShortcut() {
    if (!path.isEmpty())
        bus.send(QDBusMessage::createMethodCall(portal, path, "org.freedesktop.portal.Session", "Close"));
}

Task<bool> PortalShortcut::begin(QKeyCombination keys, QString title) {
    qDBusRegisterMetaType<Shortcut>();
    qDBusRegisterMetaType<QList<Shortcut>>();
    try {
        const auto created = co_await callPortal("CreateSession", {}, {{"session_handle_token", "vyn"}});
        if (!created)
            co_return false;
        path = created->value("session_handle").toString();
        bus.connect(portal, portalPath, shortcuts, "Activated", this,
                    SLOT(handlePress(QDBusObjectPath, QString, qulonglong, QVariantMap)));
        const QList<Shortcut> wanted{
            {"open", {{"description", title}, {"preferred_trigger", triggerFor(keys)}}}};
        const QVariantList arguments{QVariant::fromValue(QDBusObjectPath(path)), QVariant::fromValue(wanted),
                                     QString()};
        const auto answer = co_await callPortal("BindShortcuts", arguments, {});
        // Some desktops accept the request, but bind no keys.
        bound = answer && !qdbus_cast<QList<Shortcut>>(answer->value("shortcuts")).isEmpty();
    } catch (const BusFailure&) {
    }
    co_return bound;
}

/// Calls a method of the portal and waits for the response. Returns nothing if the person or the desktop
/// refuses.
Task<std::optional<QVariantMap>> PortalShortcut::callPortal(QString method, QVariantList arguments,
                                                            QVariantMap options) {
    const auto token = "vyn" + QUuid::createUuid().toString(QUuid::Id128);
    const auto answerPath =
        portalPath + "/request/" + bus.baseService().mid(1).replace('.', '_') + '/' + token;
    response = {};
    // Connect before the call, because the answer may arrive immediately.
    bus.connect(portal, answerPath, requests, "Response", this, SLOT(handleResponse(uint, QVariantMap)));
    options.insert("handle_token", token);
    auto request = QDBusMessage::createMethodCall(portal, portalPath, shortcuts, method);
    request.setArguments(arguments << options);
    co_await callOnBus(bus, request);
    const auto answer = co_await response;
    bus.disconnect(portal, answerPath, requests, "Response", this, SLOT(handleResponse(uint, QVariantMap)));
    co_return answer;
}

void PortalShortcut::handleResponse(uint response, const QVariantMap& results) {
    this->response.resolve(response == 0 ? std::optional(results) : std::nullopt);
}

void PortalShortcut::handlePress(const QDBusObjectPath& session, const QString&, qulonglong,
                                 const QVariantMap&) {
    if (session.path() == path)
        Q_EMIT pressed();
}

#include "moc_PortalShortcut.cpp"
