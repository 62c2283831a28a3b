#include "ComputerChecks.h"

#include <QJsonArray>
#include <QScopeGuard>
#include <QUuid>

Task<ComputerChecks::Payload> ComputerChecks::request(Clock::duration limit, Send send) {
    const auto id = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    const SharedPromise<Payload> answer;
    // Register the request before it is sent, so that an immediate reply finds it.
    pending.emplace(id, answer);
    const auto done = qScopeGuard([this, id] { pending.erase(id); });

    TaskScope timer;
    timer.start([answer, limit]() -> Task<> {
        co_await sleepFor(limit);
        answer.resolve(std::nullopt);
    });
    try {
        co_await send(id);
    } catch (const std::exception&) {
        co_return std::nullopt;
    }
    co_return co_await answer;
}

Task<std::optional<ComputerStatus>> ComputerChecks::status(VynConnection connection, Send send) {
    const auto payload = co_await request(6s, std::move(send));
    if (!payload || !(*payload)["agents"].isArray())
        co_return std::nullopt;
    const auto agents = (*payload)["agents"].toArray();
    if (!std::ranges::all_of(agents, [](const auto& agent) { return QJsonValue(agent).isObject(); }))
        co_return std::nullopt;
    co_return ComputerStatus(connection, agents);
}

Task<std::optional<RuntimeSnapshot>> ComputerChecks::runtime(QString client,
                                                             std::optional<VynRuntime> expected,
                                                             std::function<bool()> current, Send send) {
    if (!current())
        co_return std::nullopt;
    const auto payload = co_await request(15s, std::move(send));
    if (!payload || (*payload)["client_id"] != QJsonValue(client))
        co_return std::nullopt;
    const RuntimeSnapshot snapshot(*payload);
    if (!snapshot.current || (expected && snapshot.current != expected))
        co_return std::nullopt;
    co_return snapshot;
}

void ComputerChecks::receive(const QJsonObject& message) {
    const auto waiting = pending.extract(message["request_id"].toString());
    if (waiting.empty())
        return;
    const auto payload = message["payload"];
    waiting.mapped().resolve(
        message["ok"] == QJsonValue(true) && payload.isObject() ? Payload(payload.toObject()) : std::nullopt);
}

void ComputerChecks::disconnect() {
    for (const auto& [id, answer] : std::exchange(pending, {}))
        answer.resolve(std::nullopt);
}
