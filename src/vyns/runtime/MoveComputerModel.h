#pragma once

#include "ViewModel.h"
#include "VynComputer.h"

/// Where an agent can be moved from where it runs.
class MoveComputerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These two stay as they are.
    OBSERVED(VynComputer*, computer)
    /// The person is asked about the move: it stays the same while they think.
    OBSERVED(bool, asked)
    /// It leads to this computer, not to the cloud.
    DERIVED(bool, leadsHere)

public:
    /// Nothing happens when the agent runs elsewhere by now.
    Q_INVOKABLE void start();

private:
    void begin() override;

    ObservedValue<std::optional<VynPlacement>> source;
};
