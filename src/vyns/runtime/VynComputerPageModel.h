#pragma once

#include "ChatStore.h"
#include "ManagedVyn.h"
#include "ViewModel.h"
#include "VynComputer.h"

/// Provides the computer for `VynComputerPage`, and checks it when the page opens.
class VynComputerPageModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ManagedVyn, vyn)
    /// Null for an agent without a chat.
    DERIVED(VynComputer*, computer)

private:
    void begin() override;
};
