#include "PrivateVaultModel.h"

void PrivateVaultModel::begin() {
    auto& vault = app->session().get<VaultStore>();
    store = &vault;
    // Don't lock the vault while it is being unlocked, because the system's dialog has the focus then.
    active.onChange(this, [this, &vault] {
        if (!active && vault.unlocked)
            vault.lock();
    });
    connect(this, &QObject::destroyed, &vault, &VaultStore::lock);
}

#include "moc_PrivateVaultModel.cpp"
