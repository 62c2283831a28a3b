#include "Secrets.h"

#include "Keyring.h"
#include "Worker.h"

#include <QCoreApplication>

namespace {

/// Calls the keyring on a separate thread, one operation after the other.
class DesktopSecrets final : public SecretStore {
public:
    static DesktopSecrets& shared() {
        // Never deleted, because its thread may still wait for the person when the program ends.
        static auto* const secrets = new DesktopSecrets;
        return *secrets;
    }

    Task<std::optional<QByteArray>> read(SecretItem item) override {
        return Worker::runIn(thread, [item] { return Keyring::read(item.service, item.account); });
    }
    Task<> write(SecretItem item, QByteArray data, SecretWriting options) override {
        return Worker::runIn(thread, [item, data, options] {
            Keyring::write(item.service, item.account, data, {.asks = options.asks});
        });
    }
    Task<> remove(SecretItem item) override {
        return Worker::runIn(thread, [item] { Keyring::remove(item.service, item.account); });
    }

private:
    DesktopSecrets() {
        thread.setMaxThreadCount(1);
        // Give pending writes some time to finish.
        qAddPostRoutine([] { shared().thread.waitForDone(2000); });
    }

    QThreadPool thread;
};

SecretStore*& currentStore() {
    static SecretStore* current = &DesktopSecrets::shared();
    return current;
}

} // namespace

QString SecretsFailure::description() const {
    switch (reason) {
    case Reason::missing:
        return QCoreApplication::translate(
            "Secrets", "Vyn OS can’t keep your sign-in because this desktop has no password "
                       "store. To stay signed in, install and start GNOME Keyring or KWallet.");
    case Reason::locked:
        return QCoreApplication::translate(
            "Secrets", "Your desktop’s password store is locked. Unlock it, then try again.");
    case Reason::refused:
        return QCoreApplication::translate(
            "Secrets", "Your desktop’s password store isn’t set up. Set it up, then try again.");
    case Reason::failed:
        break;
    }
    return QCoreApplication::translate("Secrets",
                                       "Your desktop’s password store reported an error. Try again.");
}

Task<std::optional<QByteArray>> SecretItem::read() const {
    return SecretStore::current().read(*this);
}

Task<> SecretItem::write(QByteArray data, SecretWriting options) const {
    return SecretStore::current().write(*this, std::move(data), options);
}

Task<> SecretItem::remove() const {
    return SecretStore::current().remove(*this);
}

SecretStore& SecretStore::current() {
    return *currentStore();
}

SecretStore& SecretStore::setCurrent(SecretStore& store) {
    return *std::exchange(currentStore(), &store);
}
