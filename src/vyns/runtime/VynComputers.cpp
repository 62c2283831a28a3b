#include "VynComputers.h"

#include "ChatEvents.h"
#include "NetworkError.h"

VynComputers::VynComputers(Session session)
    : SessionPart(std::move(session))
    , events(this->session.get<ChatEvents>()) {
    connect(&events, &ChatEvents::answered, this,
            [this](const QJsonObject& envelope) { checks.receive(envelope); });
    connect(&events, &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"disconnected")
            checks.disconnect();
    });
}

std::function<bool()> VynComputers::sameConnection() const {
    return [this, current = events.connection()] {
        return current && events.connection() == current && session.token();
    };
}

ComputerChecks::Send VynComputers::runtimeRequest(const QString& client, const QJsonObject& payload) {
    return [this, client, payload](const QString& id) {
        return events.request(
            {.type = "agent.runtime.set", .payload = payload, .requestID = id, .client = client});
    };
}

Task<std::optional<ComputerStatus>> VynComputers::computerStatus(VynConnection connection) {
    if (!events.isOpen())
        co_return std::nullopt;
    co_return co_await checks.status(connection, [this](const QString& requestID) {
        return events.request({.type = "agent.list", .requestID = requestID});
    });
}

Task<std::optional<RuntimeSnapshot>> VynComputers::updateRuntime(VynConnection connection, QString client,
                                                                 std::optional<VynRuntime> choice) {
    const auto* const begun = events.connection();
    const auto holds = sameConnection();
    const auto status = holds() ? co_await computerStatus(std::move(connection)) : std::nullopt;
    if (!status || !holds() || status->client != client || !status->runtime || !status->runtime->current ||
        (choice && !status->permits(*choice)))
        co_return std::nullopt;
    checkCancelled();

    QJsonObject payload{{"agent_type", wireName(choice.value_or(*status->runtime->current))}};
    if (!choice)
        payload["refresh_only"] = true;
    auto snapshot = co_await checks.runtime(client, choice, holds, runtimeRequest(client, payload));
    if (events.connection() != begun)
        co_return std::nullopt;
    if (!holds())
        snapshot.reset();
    log.info("Runtime request confirmed: %1", snapshot.has_value());
    co_return snapshot;
}

Task<> VynComputers::useVyn(QString client) {
    const auto holds = sameConnection();
    if (!events.isOpen() || !holds())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto snapshot = co_await checks.runtime(client, VynRuntime::vyn, holds,
                                                  runtimeRequest(client, {{"agent_type", "vyn"}}));
    if (!snapshot || !holds())
        throw NetworkError(NetworkError::Kind::unavailable);
}

#include "moc_VynComputers.cpp"
