#pragma once

#include "AppStateViewModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// The vault while its page is shown. It is locked as soon as nobody looks at that any longer.
class PrivateVaultModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Somebody is signed in. It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    /// The page's window has the focus.
    OBSERVED(bool, active)
    DERIVED(VaultStore*, store)

protected:
    void begin() override;

private:
    QPropertyNotifier activeChange;
};
