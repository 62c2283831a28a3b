#include "ChatEvents.h"

#include "Hosts.h"
#include "Http.h"
#include "NetworkError.h"
#include "SystemEvents.h"
#include "WebSocket.h"

#include <QJsonDocument>
#include <QScopeGuard>

// This file manages the connection. Requests over the channel are in ChatEventsRequests.cpp.

namespace {

constexpr int tokenRejected = 4001;

const QSet<QString> forwarded = {
    "call.signal",           "agent.ask.updated",   "message.created",      "message.updated",
    "message.deleted",       "message.read",        "conversation.updated", "conversation.deleted",
    "artifact.updated",      "member.joined",       "member.removed",       "group_invitation.updated",
    "contact.updated",       "contact.request",     "notification.created", "inbox.updated",
    "live_location.updated", "live_location.ended", "typing.started",       "typing.stopped",
    "reaction.added",        "reaction.removed"};

} // namespace

ChatEvents::ChatEvents(Session session)
    : SessionPart(std::move(session))
    , presence(60s) {}

ChatEvents::~ChatEvents() = default;

void ChatEvents::emitEvent(const ChatEvent& event) {
    Q_EMIT received(event);
    Q_EMIT handled(event);
}

void ChatEvents::announce() {
    if (session.token())
        emitEvent(ChatEvent("connected"));
}

Task<> ChatEvents::listen() {
    QObject run;
    auto& system = SystemEvents::shared();
    QObject::connect(&system, &SystemEvents::resumed, &run, [this] { reconnect(); });
    QObject::connect(&system, &SystemEvents::networkChanged, &run,
                     [this](bool available) { networkChanged(available); });
    networkAvailable.reset();
    retryDelay = 1s;

    while (const auto token = session.token()) {
        socket = WebSocket::open(QUrl("wss://" + Hosts::current().api + "/ws"));
        co_await serve(socket, *token);
        emitEvent(ChatEvent("disconnected"));
        co_await pause();
    }
}

/// Handles one connection, from authentication until it closes.
Task<> ChatEvents::serve(Socket current, QString token) {
    const auto ended = qScopeGuard([this, current] {
        probeTimeout.reset();
        replyDeadline.reset();
        isConnected = false;
        presence.disconnect();
        current->endWith(std::exchange(closingMessages, {}));
        socket.reset();
    });
    TaskScope keeper;
    awaitReply(current);
    keeper.start(keepAlive(current));
    try {
        co_await send(current, {.type = "auth",
                                .payload = {{"token", token}, {"identity_scope", "actor"}},
                                .requestID = newID()});
        while (true) {
            const auto frame = QJsonDocument::fromJson(co_await current->receive()).object();
            if (!frame["type"].isString())
                continue;
            if (isConnected || frame["type"] == QJsonValue("connected"))
                replyDeadline.reset();
            co_await dispatch(current, frame);
        }
    } catch (const std::exception& error) {
        // Don't report a failed connection if the task has been cancelled in the meantime.
        checkCancelled();
        if (NetworkError::is(error, NetworkError::Kind::unauthorized) ||
            current->closeCode() == tokenRejected)
            emitEvent(ChatEvent("authenticationFailed"));
        log.error("Chat connection interrupted. Reconnecting in %1 seconds", retryDelay.count());
    }
}

Task<> ChatEvents::dispatch(Socket current, QJsonObject envelope) {
    const auto type = envelope["type"].toString();
    if (type == u"connected") {
        co_await confirm(current);
    } else if (type.startsWith(u"user_presence") || type.startsWith(u"user.presence")) {
        presence.receive(type, envelope);
    } else if (type == u"error") {
        Q_EMIT answered(envelope);
        presence.receive(type, envelope);
        log.error("Chat event request failed");
        if (!isConnected)
            throw NetworkError(NetworkError::Kind::unauthorized);
    } else if (forwarded.contains(type)) {
        emitEvent(ChatEvent(type, envelope));
    } else {
        Q_EMIT answered(envelope);
    }
}

Task<> ChatEvents::confirm(Socket current) {
    retryDelay = 1s;
    isConnected = true;
    log.info("Connected to chat events");
    subscribed.clear();
    presence.connect([this, current](QString requestID, QStringList users) {
        return send(current, {.type = "user.presence.subscribe",
                              .payload = {{"user_ids", QJsonArray::fromStringList(users)},
                                          {"event_type", "user_presence_update"}},
                              .requestID = requestID});
    });
    co_await watch(selected);
    emitEvent(ChatEvent("connected"));
}

Task<> ChatEvents::keepAlive(Socket current) {
    while (true) {
        co_await sleepFor(25s);
        if (socket != current || !isConnected)
            continue;
        awaitReply(current);
        try {
            co_await send(current, {.type = "ping", .requestID = newID()});
        } catch (const std::exception&) {
            current->cancel();
            co_return;
        }
        co_await presence.refresh(false);
    }
}

void ChatEvents::awaitReply(Socket current) {
    if (replyDeadline.isRunning())
        return;
    replyDeadline = scope.start([this, current]() -> Task<> {
        co_await sleepFor(20s);
        if (socket != current)
            co_return;
        log.error("Chat socket silent after %1. Reconnecting", isConnected ? "ping" : "auth");
        reconnect();
    });
}

Task<> ChatEvents::pause() {
    backoff.emplace();
    const auto over = *backoff;
    TaskScope timer;
    timer.start([over, delay = retryDelay]() -> Task<> {
        co_await sleepFor(delay);
        over.resolve({});
    });
    retryDelay = std::min(retryDelay * 2, std::chrono::seconds(30));
    co_await over;
    backoff.reset();
}

void ChatEvents::reconnect() {
    isConnected = false;
    presence.disconnect();
    // The connections of requests may be dead, too.
    HttpSession::dropStaleConnections();
    if (socket)
        socket->cancel();
    if (backoff)
        backoff->resolve({});
}

void ChatEvents::networkChanged(bool available) {
    // The system only reports changes. Until the first one, a working connection shows that there is a
    // network.
    const bool wasAvailable = std::exchange(networkAvailable, available).value_or(isConnected);
    if (!available)
        return;
    if (!wasAvailable) {
        log.info("Network restored. Reconnecting chat");
        reconnect();
    } else if (isConnected && socket && !probeTimeout.isRunning()) {
        const auto current = socket;
        probeTimeout = scope.start([this, current]() -> Task<> {
            co_await sleepFor(5s);
            if (socket != current)
                co_return;
            log.error("Chat socket did not answer after a path update");
            reconnect();
        });
        scope.start(probe(current));
    }
}

Task<> ChatEvents::probe(Socket current) {
    std::optional<int> failure;
    try {
        co_await current->ping();
    } catch (const std::exception& error) {
        failure = codeOf(error);
    }
    if (socket != current)
        co_return;
    probeTimeout.reset();
    if (failure) {
        log.error("Chat socket probe failed, code %1", *failure);
        reconnect();
    }
}

Task<> ChatEvents::send(Socket socket, Message message) {
    QJsonObject frame{{"v", 1},
                      {"type", message.type},
                      {"kind", message.type.startsWith("typing.") ? "event" : "request"},
                      {"payload", message.payload},
                      {"id", newID()},
                      {"request_id", message.requestID},
                      {"ts", Clock::date().toString("yyyy-MM-ddTHH:mm:ssZ")}};
    if (message.client)
        frame["target"] = QJsonObject{{"client_id", *message.client}};
    co_await socket->send(QJsonDocument(frame).toJson(QJsonDocument::Compact));
}

Task<> ChatEvents::sendEnvelope(QJsonObject envelope) {
    if (!isOpen())
        throw TransportFailure(TransportFailure::Reason::notConnected);
    const auto current = socket;
    co_await current->send(QJsonDocument(envelope).toJson(QJsonDocument::Compact));
}

void ChatEvents::sendBeforeClosing(const QJsonObject& envelope) {
    if (isOpen())
        closingMessages.push_back(QJsonDocument(envelope).toJson(QJsonDocument::Compact));
}

Task<> ChatEvents::request(Message message) {
    if (!isOpen())
        throw TransportFailure(TransportFailure::Reason::notConnected);
    co_await send(socket, std::move(message));
}

QString ChatEvents::newID() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
}

#include "moc_ChatEvents.cpp"
