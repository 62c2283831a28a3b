#include "Secrets.h"

#include <QCoreApplication>

namespace {

/// Until a store is chosen there is none.
class NoSecrets final : public SecretStore {
    Task<std::optional<QByteArray>> read(SecretItem) override {
        throw SecretsFailure(SecretsFailure::Reason::missing);
        co_return std::nullopt;
    }
    Task<> write(SecretItem, QByteArray) override {
        throw SecretsFailure(SecretsFailure::Reason::missing);
        co_return;
    }
    Task<> remove(SecretItem) override {
        throw SecretsFailure(SecretsFailure::Reason::missing);
        co_return;
    }
};

SecretStore*& currentStore() {
    static NoSecrets none;
    static SecretStore* current = &none;
    return current;
}

} // namespace

QString SecretsFailure::description() const {
    switch (reason) {
    case Reason::missing:
        return QCoreApplication::translate(
            "Secrets", "Vyn OS can’t keep your sign-in because this desktop has no password "
                       "store. Install and start GNOME Keyring or KWallet, then try again.");
    case Reason::locked:
        return QCoreApplication::translate(
            "Secrets", "Your desktop’s password store is locked. Unlock it, then try again.");
    case Reason::failed:
        break;
    }
    return QCoreApplication::translate("Secrets",
                                       "Your desktop’s password store reported an error. Try again.");
}

Task<std::optional<QByteArray>> SecretItem::read() const {
    return SecretStore::current().read(*this);
}

Task<> SecretItem::write(QByteArray data) const {
    return SecretStore::current().write(*this, std::move(data));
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
