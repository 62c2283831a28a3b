#include "LocalComputerStatusModel.h"

#include "Clock.h"
#include "VynComputers.h"

void LocalComputerStatusModel::begin() {
    target = *computer->target.value();
    isOnThisComputer = computer->cli.isHere(target);
    title.setBinding([this] {
        const auto host = machine.value() ? machine.value()->hostname.value_or(QString()) : QString();
        return isOnThisComputer ? tr("This computer") : host.isEmpty() ? tr("Local computer") : host;
    });
    status.setBinding([this] {
        const auto& known = machine.value();
        if (computer->reconnecting)
            return tr("Connecting…");
        if (known && known->online)
            return tr("Connected");
        if (failed)
            return tr("Couldn’t reconnect");
        if (known)
            return tr("Offline");
        return checked ? tr("Status unavailable") : tr("Checking…");
    });
    canReconnect.setBinding([this] {
        return isOnThisComputer && !computer->reconnecting && machine.value() && !machine.value()->online;
    });
    machine.onChange(this, &LocalComputerStatusModel::showEngines);
    seen.onChange(this, &LocalComputerStatusModel::startPolling);
    startPolling();
}

void LocalComputerStatusModel::showEngines() {
    std::vector<EngineRow> rows;
    const auto& known = machine.value();
    if (known && known->runtime && known->runtime->current)
        for (const auto engine : {VynRuntime::vyn, VynRuntime::codex, VynRuntime::claudeCode}) {
            const bool isCurrent = known->runtime->current == engine;
            const auto readiness = known->runtime->readinessOf(engine);
            rows.push_back({.engine = engine,
                            .title = titleOf(engine),
                            .readiness = isCurrent && RuntimeSnapshot::isAvailable(readiness)
                                             ? QString()
                                             : RuntimeSnapshot::textOf(readiness),
                            .current = isCurrent,
                            .available = known->permits(engine)});
        }
    engines.set(std::move(rows));
}

void LocalComputerStatusModel::startPolling() {
    polling.reset();
    if (seen)
        polling = scope.start(poll());
}

Task<> LocalComputerStatusModel::poll() {
    for (;;) {
        const auto answer = co_await computer->session.get<VynComputers>().computerStatus(target);
        if (!updating)
            machine = answer;
        checked = true;
        if (answer && answer->online)
            failed = false;
        co_await sleepFor(10s);
    }
}

void LocalComputerStatusModel::reconnect() {
    failed = false;
    scope.start(bringBack());
}

Task<> LocalComputerStatusModel::bringBack() {
    try {
        co_await computer->reconnect();
    } catch (const std::exception&) {
        failed = true;
        Q_EMIT reconnectFailed();
    }
    startPolling();
}

void LocalComputerStatusModel::update(std::optional<VynRuntime> engine) {
    const auto& known = machine.value();
    if (updating || !known || !known->client)
        return;
    updating = true;
    updateFailed = false;
    scope.start(change(*known->client, engine));
}

Task<> LocalComputerStatusModel::change(QString client, std::optional<VynRuntime> engine) {
    const auto confirmed = co_await computer->chooseEngine(client, engine);
    if (auto known = machine.value(); known && known->client == client) {
        updateFailed = !confirmed;
        if (confirmed)
            known->runtime = confirmed;
        machine = known;
    }
    updating = false;
    startPolling();
}

#include "moc_LocalComputerStatusModel.cpp"
