#include "PrivateVaultModel.h"

void PrivateVaultModel::begin() {
    auto& vault = app->session().get<VaultStore>();
    store = &vault;
    // While somebody unlocks it, the system's dialog has the focus.
    activeChange = active.addNotifier([this, &vault] {
        if (!active && vault.unlocked)
            vault.lock();
    });
    connect(this, &QObject::destroyed, &vault, &VaultStore::lock);
}

#include "moc_PrivateVaultModel.cpp"
