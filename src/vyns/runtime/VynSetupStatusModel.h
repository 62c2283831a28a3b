#pragma once

#include "ViewModel.h"
#include "VynComputer.h"

/// See `VynSetupStatus`.
class VynSetupStatusModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(VynComputer*, computer)
    /// Whether this is on the page about the computer, which shows every state. A chat only shows the setup.
    OBSERVED(bool, inDetails)

    DERIVED(bool, working)
    DERIVED(QString, text)
    /// Whether the agent tool has to be set up first.
    DERIVED(bool, needsTool)
    /// The text of the button for the next step, or empty.
    DERIVED(QString, action)

public:
    Q_INVOKABLE void act();

private:
    void begin() override;
};
