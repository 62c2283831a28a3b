#include "SingleInstance.h"

#include "Activation.h"
#include "Files.h"
#include "Log.h"

#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusReply>
#include <utility>

namespace {

constexpr auto interfaceName = "org.freedesktop.Application";
const auto path = QStringLiteral("/com/vyn/VynOS");

/// Allows the running program to bring a window to the front. Read early, because Qt removes it from the
/// environment.
const auto startupId = qEnvironmentVariable("DESKTOP_STARTUP_ID");

QVariantMap platformData() {
    QVariantMap data;
    if (!startupId.isEmpty())
        data.insert("desktop-startup-id", startupId);
    if (const auto token = qEnvironmentVariable("XDG_ACTIVATION_TOKEN"); !token.isEmpty())
        data.insert("activation-token", token);
    return data;
}

QDBusMessage requestFor(const QStringList& addresses, const QString& action) {
    const auto request = [](const char* method) {
        return QDBusMessage::createMethodCall(bundleIdentifier, path, interfaceName, method);
    };
    if (!action.isEmpty())
        return request("ActivateAction") << action << QVariant(addresses).toList() << platformData();
    if (!addresses.isEmpty())
        return request("Open") << addresses << platformData();
    return request("Activate") << platformData();
}

} // namespace

/// The D-Bus object that the desktop and later starts of the program call.
class SingleInstance::Application final : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Application")
public:
    explicit Application(SingleInstance& instance)
        : instance(instance) {}

public Q_SLOTS:
    void Activate(const QVariantMap& platformData) {
        allowActivation(platformData.value("activation-token").toString());
        instance.runWhenServing([this] { instance.activate(); });
    }
    void Open(const QStringList& addresses, const QVariantMap& platformData) {
        allowActivation(platformData.value("activation-token").toString());
        instance.runWhenServing([this, addresses] { instance.open(addresses); });
    }
    void ActivateAction(const QString& action, const QVariantList& addresses,
                        const QVariantMap& platformData) {
        allowActivation(platformData.value("activation-token").toString());
        instance.runWhenServing(
            [this, action, addresses] { instance.act(action, QVariant(addresses).toStringList()); });
    }

private:
    SingleInstance& instance;
};

SingleInstance::SingleInstance(QDBusConnection bus)
    : bus(std::move(bus))
    , application(std::make_unique<Application>(*this)) {}

SingleInstance::~SingleInstance() {
    if (!bus.isConnected())
        return;
    bus.interface()->unregisterService(bundleIdentifier);
    bus.unregisterObject(path);
}

bool SingleInstance::begin(const QStringList& addresses, bool hidden, const QString& action) {
    if (!bus.isConnected())
        return true;
    // Register the object before the name, because calls may arrive as soon as the name exists.
    bus.registerObject(path, application.get(), QDBusConnection::ExportAllSlots);
    for (int attempt = 0; attempt < 3; ++attempt) {
        const auto registration = bus.interface()->registerService(bundleIdentifier);
        if (registration == QDBusConnectionInterface::ServiceRegistered)
            return true;
        if (hidden && addresses.isEmpty())
            return false;
        if (bus.call(requestFor(addresses, action), QDBus::Block, 5000).type() == QDBusMessage::ReplyMessage)
            return false;
        // The running program has just ended, or it hangs.
    }
    Log("Shell").error("The running program does not answer");
    return false;
}

void SingleInstance::serve() {
    isServing = true;
    for (const auto& request : std::exchange(waiting, {}))
        request();
}

void SingleInstance::runWhenServing(std::function<void()> request) {
    if (isServing)
        request();
    else
        waiting.push_back(std::move(request));
}

#include "SingleInstance.moc"
