#pragma once

#include "ViewModel.h"
#include "VynComputer.h"

/// Where an agent can be moved: to the cloud, or from there to this computer.
class MoveComputerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(VynComputer*, computer)
    /// Whether this is for the confirmation of a move. The direction then stays the same while the person
    /// decides.
    OBSERVED(bool, asked)
    /// Whether the agent would move to this computer instead of the cloud.
    DERIVED(bool, movesToThisComputer)

public:
    /// Does nothing if the agent has been moved in the meantime.
    Q_INVOKABLE void start();

private:
    void begin() override;

    ObservedValue<std::optional<VynPlacement>> source;
};
