#include "TestKeyring.h"

#include "Awaiting.h"
#include "TestBus.h"

#include <QDBusConnectionInterface>
#include <QDBusInterface>
#include <QDBusReply>
#include <QLibrary>

namespace {

const auto serviceName = QStringLiteral("org.freedesktop.secrets");
constexpr auto password = "open sesame";

/// A function of the mock password dialog in the library gcr-base. Its header would need those of a whole
/// toolkit.
template <class Function>
Function prompter(const char* name) {
    return reinterpret_cast<Function>(QLibrary::resolve("gcr-base-3", 1, name));
}

QString prompterName() {
    static const QString name = prompter<const char* (*)()>("gcr_mock_prompter_start")();
    return name;
}

QDBusInterface service() {
    return {serviceName, "/org/freedesktop/secrets", "org.freedesktop.Secret.Service"};
}

bool isPresent() {
    return QDBusConnection::sessionBus().interface()->isServiceRegistered(serviceName);
}

} // namespace

TestKeyring::TestKeyring() {
    auto environment = QProcessEnvironment::systemEnvironment();
    for (const auto* name : {"HOME", "XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_RUNTIME_DIR"})
        environment.insert(name, folder.path());
    environment.insert("GNOME_KEYRING_TEST_PROMPTER", prompterName());
    daemon.setProcessEnvironment(environment);
    endWithThisProgram(daemon);
    daemon.start("gnome-keyring-daemon", {"--foreground", "--unlock", "--components=secrets"});
    daemon.write(password);
    daemon.closeWriteChannel();
    if (!waitUntil(isPresent))
        qFatal("No password store for the tests: %s", qUtf8Printable(daemon.errorString()));
}

TestKeyring::~TestKeyring() {
    daemon.kill();
    daemon.waitForFinished();
    waitUntil([] { return !isPresent(); });
}

void TestKeyring::lock() const {
    service().call("Lock", QVariant::fromValue(QList{collection()}));
}

void TestKeyring::removeCollection() const {
    QDBusInterface(serviceName, collection().path(), "org.freedesktop.Secret.Collection").call("Delete");
}

QDBusObjectPath TestKeyring::collection() const {
    return QDBusReply<QDBusObjectPath>(service().call("ReadAlias", "default"));
}

void TestKeyring::expectPassword() const {
    prompter<void (*)(const char*, const char*, ...)>("gcr_mock_prompter_expect_password_ok")(password,
                                                                                              nullptr);
}

void TestKeyring::expectRefusal() const {
    prompter<void (*)()>("gcr_mock_prompter_expect_password_cancel")();
}
