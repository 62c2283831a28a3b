#pragma once

#include "ViewModel.h"
#include "VynComputer.h"

/// See `VynSetupStatus`.
class VynSetupStatusModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // They stay as they are.
    OBSERVED(VynComputer*, computer)
    /// The page about the computer shows every state, a chat only what it has to tell.
    OBSERVED(bool, inDetails)

    DERIVED(bool, working)
    DERIVED(QString, text)
    /// The agent tool has to be ready first.
    DERIVED(bool, needsTool)
    /// What can be done; empty for nothing.
    DERIVED(QString, action)

public:
    Q_INVOKABLE void act();

private:
    void begin() override;
};
