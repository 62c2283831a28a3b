#pragma once

#include "AppStateViewModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// Provides the vault, and locks it when its window loses the focus or the page closes.
class PrivateVaultModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set once, while an account is signed in.
    OBSERVED(AppStateViewModel*, app)
    /// The page's window has the focus.
    OBSERVED(bool, active)
    DERIVED(VaultStore*, store)

protected:
    void begin() override;
};
