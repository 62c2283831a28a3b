#pragma once

#include "ChatStore.h"
#include "ManagedVyn.h"
#include "ViewModel.h"
#include "VynComputer.h"

/// Finds the computer of the agent whose page is shown, and looks how it is.
class VynComputerPageModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // They stay as they are.
    OBSERVED(ChatStore*, store)
    OBSERVED(ManagedVyn, vyn)
    /// Null for an agent without a chat.
    DERIVED(VynComputer*, computer)

private:
    void begin() override;
};
