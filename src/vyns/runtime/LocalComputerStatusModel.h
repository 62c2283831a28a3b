#pragma once

#include "ComputerStatus.h"
#include "RowModel.h"
#include "ViewModel.h"
#include "VynComputer.h"

/// An engine that an agent's computer can run it with.
struct EngineRow {
    VynRuntime engine;
    QString title;
    /// What keeps it from running, or may do so; empty when the one in use is well.
    QString readiness;
    bool current = false;
    /// The agent can change to it.
    bool available = false;

    bool operator==(const EngineRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(EngineRow, (), (engine, title, readiness, current, available))

/// A person's computer on which an agent runs, as it answers while somebody looks.
class LocalComputerStatusModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<EngineRow, &EngineRow::engine>;

    /// It runs on a person's computer, and stays as it is.
    OBSERVED(VynComputer*, computer)
    /// Somebody can see it.
    OBSERVED(bool, seen)
    DERIVED(QString, title)
    DERIVED(QString, status)
    DERIVED(bool, canReconnect)
    /// The last reconnection has, as far as nothing better is known.
    DERIVED(bool, failed)
    /// Empty while nothing is known of them.
    ROWS(Rows, engines)
    /// The engine is being changed.
    DERIVED(bool, updating)
    DERIVED(bool, updateFailed)

public:
    Q_INVOKABLE void reconnect();
    /// One of `engines`.
    Q_INVOKABLE void choose(int engine) { update(static_cast<VynRuntime>(engine)); }
    /// The computer looks which engines there are.
    Q_INVOKABLE void checkAgain() { update(std::nullopt); }

Q_SIGNALS:
    void reconnectFailed();

private:
    void begin() override;
    void showEngines();
    void update(std::optional<VynRuntime> engine);
    /// Asks now, and then again and again.
    void startPolling();
    Task<> poll();
    Task<> bringBack();
    Task<> change(QString client, std::optional<VynRuntime> engine);

    VynConnection target;
    /// The computer is this one.
    bool here = false;
    ObservedValue<std::optional<ComputerStatus>> machine;
    ObservedValue<bool> checked;
    std::vector<QPropertyNotifier> changes;
    RunningTask polling;
    TaskScope scope;
};
