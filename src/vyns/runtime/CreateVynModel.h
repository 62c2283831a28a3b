#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ViewModel.h"

class LocalSetup;
class VynCreation;

/// Creates an agent from its name and the choice where it runs. If the result of an earlier attempt is
/// unknown, only that attempt can be repeated.
class CreateVynModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, name)
    /// Whether the agent should run on this computer instead of the cloud.
    OBSERVED(bool, local)
    /// Whether the result of an earlier attempt is unknown. It can only be repeated with the same values.
    DERIVED(bool, pending)
    DERIVED(bool, working)
    /// Whether `localSetup` has to be ready before the agent can be created.
    DERIVED(bool, needsSetup)
    DERIVED(bool, ready)
    /// An error message, or empty.
    DERIVED(QString, message)
    DERIVED(LocalSetup*, localSetup)
    ASYNC_ACTION(attempt)

public:
    Q_INVOKABLE void create();
    /// Call this when the sheet has closed.
    Q_INVOKABLE void leave();

Q_SIGNALS:
    /// Emitted after the agent has been created and its chat has been selected.
    void created();

private:
    void begin() override;
    VynCreation& creation() const;

    TaskScope scope;
};
