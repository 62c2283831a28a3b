#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ViewModel.h"

class LocalSetup;
class VynCreation;

/// Takes the name of a new agent and where it shall run, and makes it. What was asked for before and has no
/// answer yet comes first.
class CreateVynModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// It stays as it is.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, name)
    /// The agent shall run on this computer, not in the cloud.
    OBSERVED(bool, local)
    /// An earlier attempt can only be repeated as it was.
    DERIVED(bool, pending)
    DERIVED(bool, working)
    /// This computer has to be ready for agents first.
    DERIVED(bool, needsSetup)
    DERIVED(bool, ready)
    /// What is wrong; empty for nothing.
    DERIVED(QString, message)
    DERIVED(LocalSetup*, localSetup)
    ATTEMPT(attempt)

public:
    Q_INVOKABLE void create();
    /// The sheet has closed.
    Q_INVOKABLE void leave();

Q_SIGNALS:
    /// The agent's chat is chosen.
    void created();

private:
    void begin() override;
    VynCreation& creation() const;

    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
