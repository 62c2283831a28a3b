#pragma once

#include "ComputerStatus.h"
#include "RowModel.h"
#include "ViewModel.h"
#include "VynComputer.h"

/// An engine that can run an agent on its computer.
struct EngineRow {
    VynRuntime engine;
    QString title;
    /// The status of the engine, such as "Sign in required"; empty if it is in use and works.
    QString readiness;
    bool current = false;
    /// Whether the agent can switch to this engine.
    bool available = false;

    bool operator==(const EngineRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(EngineRow, (), (engine, title, readiness, current, available))

/// The status of a person's computer on which an agent runs. It is requested regularly while the person can
/// see it.
class LocalComputerStatusModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<EngineRow, &EngineRow::engine>;

    /// Set only once, when the agent runs on a person's computer.
    OBSERVED(VynComputer*, computer)
    /// Whether the person can see the status.
    OBSERVED(bool, seen)
    DERIVED(QString, title)
    DERIVED(QString, status)
    DERIVED(bool, canReconnect)
    /// Whether the last attempt to reconnect has failed, and the computer hasn't been online since then.
    DERIVED(bool, failed)
    /// Empty until the computer has reported its engines.
    ROWS(Rows, engines)
    /// Whether the computer is changing or checking its engines.
    DERIVED(bool, updating)
    DERIVED(bool, updateFailed)

public:
    Q_INVOKABLE void reconnect();
    /// Switches to one of the `engines`.
    Q_INVOKABLE void choose(int engine) { update(static_cast<VynRuntime>(engine)); }
    /// Makes the computer check its engines again.
    Q_INVOKABLE void checkAgain() { update(std::nullopt); }

Q_SIGNALS:
    void reconnectFailed();

private:
    void begin() override;
    void showEngines();
    void update(std::optional<VynRuntime> engine);
    /// Requests the status immediately, and then regularly.
    void startPolling();
    Task<> poll();
    Task<> bringBack();
    Task<> change(QString client, std::optional<VynRuntime> engine);

    VynConnection target;
    /// Whether the agent runs on this computer.
    bool isOnThisComputer = false;
    ObservedValue<std::optional<ComputerStatus>> machine;
    ObservedValue<bool> checked;
    RunningTask polling;
    TaskScope scope;
};
