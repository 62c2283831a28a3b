#include "PackageKit.h"

#include "BusCall.h"
#include "SharedPromise.h"
#include "Translated.h"

#include <QDBusObjectPath>
#include <QDBusServiceWatcher>

namespace {

const auto service = QStringLiteral("org.freedesktop.PackageKit");
const auto transactionInterface = service + ".Transaction";

/// Collects the packages that a transaction reports.
class Report final : public QObject {
    Q_OBJECT
public:
    Report(QDBusConnection bus, const QString& path)
        : watcher(service, bus, QDBusServiceWatcher::WatchForUnregistration) {
        const auto listen = [&](const char* signal, const char* slot) {
            bus.connect(service, path, transactionInterface, signal, this, slot);
        };
        listen("Package", SLOT(add(uint, QString, QString)));
        listen("ErrorCode", SLOT(fail(uint, QString)));
        listen("Finished", SLOT(finish(uint, uint)));
        connect(&watcher, &QDBusServiceWatcher::serviceUnregistered, this, [this] { fail(0); });
    }

    SharedPromise<QStringList> packages;

private Q_SLOTS:
    void add(uint, const QString& package, const QString&) { named += package; }
    void fail(uint code, const QString& = {}) {
        packages.fail(std::make_exception_ptr(PackageKit::TransactionFailure(code)));
    }
    void finish(uint result, uint) {
        constexpr uint success = 1;
        if (result != success)
            fail(0);
        packages.resolve(named);
    }

private:
    QDBusServiceWatcher watcher;
    QStringList named;
};

Task<QVariantList> call(QString path, QString interface, QString method, QVariantList arguments = {}) {
    auto message = QDBusMessage::createMethodCall(service, path, interface, method);
    message.setArguments(arguments);
    return callOnBus(QDBusConnection::systemBus(), message);
}

Task<QVariantList> callDaemon(QString method, QVariantList arguments = {}) {
    return call("/org/freedesktop/PackageKit", service, method, arguments);
}

} // namespace

QString PackageKit::TransactionFailure::description() const {
    return translated("Your system can’t install updates right now. Try again later.");
}

Task<QStringList> PackageKit::run(Transaction transaction) {
    const auto created = co_await callDaemon("CreateTransaction");
    const auto path = created.value(0).value<QDBusObjectPath>().path();
    Report report(QDBusConnection::systemBus(), path);
    const QStringList hints(QStringLiteral("interactive=") + (transaction.mayAsk ? "true" : "false"));
    co_await call(path, transactionInterface, "SetHints", {hints});
    co_await call(path, transactionInterface, transaction.method, transaction.arguments);
    co_return co_await report.packages;
}

Task<std::chrono::seconds> PackageKit::timeSinceRefresh() {
    constexpr uint refreshing = 13;
    const auto age = co_await callDaemon("GetTimeSinceAction", {refreshing});
    co_return std::chrono::seconds(age.value(0).toUInt());
}

#include "PackageKit.moc"
