#include "ChatEvents.h"
#include "NetworkError.h"
#include "WebSocket.h"

#include <QJsonDocument>
#include <QScopeGuard>

// What the program asks for over the realtime channel.

Task<> ChatEvents::watch(QSet<QString> rooms) {
    selected = std::move(rooms);
    const auto current = socket;
    // A pass that already runs reads the new selection after each message.
    if (!isConnected || !current || syncing == current)
        co_return;
    syncing = current;
    const auto done = qScopeGuard([this, current] {
        if (syncing == current)
            syncing.reset();
    });
    while (isConnected && socket == current) {
        const auto unwanted = subscribed - selected;
        const auto missing = selected - subscribed;
        if (unwanted.isEmpty() && missing.isEmpty())
            co_return;
        const bool removes = !unwanted.isEmpty();
        const auto room = removes ? *unwanted.begin() : *missing.begin();
        try {
            co_await send(current, {.type = removes ? "unsubscribe" : "subscribe",
                                    .payload = {{"conversation_id", room}},
                                    .requestID = newID()});
        } catch (const std::exception&) {
            current->cancel();
            co_return;
        }
        if (socket != current)
            co_return;
        if (removes)
            subscribed.remove(room);
        else
            subscribed.insert(room);
    }
}

Task<> ChatEvents::typing(QString room, bool active) {
    if (!isConnected || !socket || !selected.contains(room))
        co_return;
    try {
        co_await send(socket, {.type = active ? "typing.started" : "typing.stopped",
                               .payload = {{"conversation_id", room}},
                               .requestID = newID()});
    } catch (const std::exception&) {
    }
}

Task<> ChatEvents::signal(PeopleCallSignal::Outgoing signal) {
    if (!isConnected || !socket)
        throw TransportFailure(TransportFailure::Reason::notConnected);
    const bool inDoubt = probeTimeout.isRunning() || replyDeadline.isRunning();
    if (inDoubt &&
        (signal.kind == PeopleCallSignal::Kind::offer || signal.kind == PeopleCallSignal::Kind::answer))
        throw TransportFailure(TransportFailure::Reason::connectionLost);
    const auto current = socket;
    co_await current->send(QJsonDocument(PeopleCallSignal::envelope(signal)).toJson(QJsonDocument::Compact));
}

Task<std::optional<ComputerStatus>> ChatEvents::computerStatus(VynConnection connection) {
    const auto current = socket;
    if (!isConnected || !current)
        co_return std::nullopt;
    co_return co_await computers.status(connection, [this, current](QString requestID) {
        return send(current, {.type = "agent.list", .requestID = requestID});
    });
}

Task<std::optional<bool>> ChatEvents::connected(VynConnection connection) {
    const auto status = co_await computerStatus(std::move(connection));
    co_return status ? std::optional(status->online) : std::nullopt;
}

Task<std::optional<RuntimeSnapshot>> ChatEvents::updateRuntime(VynConnection connection, QString client,
                                                               std::optional<VynRuntime> choice,
                                                               MacSession session) {
    const auto current = socket;
    if (!session.token() || !current)
        co_return std::nullopt;
    const auto status = co_await computerStatus(std::move(connection));
    if (!status || socket != current || status->client != client || !status->runtime ||
        !status->runtime->current || (choice && !status->permits(*choice)))
        co_return std::nullopt;
    checkCancelled();

    QJsonObject payload{{"agent_type", wireName(choice.value_or(*status->runtime->current))}};
    if (!choice)
        payload["refresh_only"] = true;
    const auto holds = [this, current, session] { return session.token() && socket == current; };
    auto snapshot =
        co_await computers.runtime(client, choice, holds, [this, current, payload, client](QString id) {
            return send(current,
                        {.type = "agent.runtime.set", .payload = payload, .requestID = id, .client = client});
        });
    if (socket != current)
        co_return std::nullopt;
    if (!session.token())
        snapshot.reset();
    log.info("Runtime request confirmed: %1", snapshot.has_value());
    co_return snapshot;
}

Task<> ChatEvents::useVyn(QString client, MacSession session) {
    const auto current = socket;
    const auto holds = [this, current, session] { return current && socket == current && session.token(); };
    if (!isConnected || !holds())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto snapshot = co_await computers.runtime(
        client, VynRuntime::vyn, holds, [this, current, client](QString requestID) {
            return send(current, {.type = "agent.runtime.set",
                                  .payload = {{"agent_type", "vyn"}},
                                  .requestID = requestID,
                                  .client = client});
        });
    if (!snapshot || !holds())
        throw NetworkError(NetworkError::Kind::unavailable);
}
