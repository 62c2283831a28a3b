#include "Call.h"
#include "CallAudioMonitor.h"
#include "CallServers.h"
#include "Http.h"
#include "PeopleCallSending.h"
#include "PlayingTime.h"

// This file connects the two sides of a call, and monitors the connection.

std::shared_ptr<CallPeer> Call::makePeer(std::vector<PeopleCallICEServer> servers) {
    peer = makeSharedDeletedLater<CallPeer>(
        CallPeer::Setup{.muted = muted, .remoteVideo = remoteVideo.get(), .servers = std::move(servers)});
    connect(peer.get(), &CallPeer::stateChanged, this, &Call::transition);
    peer->setCamera(camera);
    return peer;
}

Task<> Call::negotiate(PeopleCallSignal incoming) {
    using enum PeopleCallSignal::Kind;
    const auto role = incoming.kind == offer ? answer : offer;
    const auto name = nameOf(role);
    auto step = "prepare " + name;
    try {
        auto servers = co_await iceServers(session);
        if (!isActive())
            co_return;
        const auto line = makePeer(std::move(servers));
        const auto sdp = role == answer ? co_await line->answer(*incoming.sdp) : co_await line->offer();
        step = "send " + name;
        const auto isWanted = [this] { return isActive() && !started; };
        const int attempt = co_await sendSignal(
            session.get<ChatEvents>(),
            {.kind = role, .from = local, .to = incoming.sender.deviceID, .sdp = sdp},
            {.isWanted = isWanted, .interrupted = [&](const TransportFailure& failure) {
                 log.error("Call %1 send %2 interrupted, code %3", local.deviceID, name, failure.code());
                 if (isWanted())
                     status = tr("Reconnecting…");
             }});
        if (attempt == 0 || !isActive())
            co_return;
        log.info("Call %1 sent %2 on attempt %3", local.deviceID, name, attempt);
        if (attempt > 1 && !started)
            status = tr("Connecting…");
    } catch (const std::exception& failure) {
        if (!started)
            fail(step, codeOf(failure));
    }
}

Task<> Call::applyAnswer(QString sdp) {
    const auto line = peer;
    try {
        co_await line->apply(sdp);
    } catch (const std::exception& failure) {
        fail("apply answer", codeOf(failure));
    }
}

void Call::transition(CallPeer::State state) {
    if (!isActive())
        return;
    log.info("Call %1 connection state %2", local.deviceID, int(state));
    switch (state) {
    case CallPeer::State::failed:
    case CallPeer::State::closed:
        fail("connection");
        break;
    case CallPeer::State::disconnected:
        if (const auto deadline = connection.disconnect(Clock::now())) {
            audioCheck.reset();
            audioStalled = false;
            status = tr("Reconnecting…");
            reconnectTimeout = scope.start([this, deadline]() -> Task<> {
                co_await sleepUntil(*deadline);
                end(tr("Connection lost"), {.notify = true});
            });
        }
        break;
    case CallPeer::State::connected:
        if (!connection.connect(Clock::now()))
            return end(tr("Connection lost"), {.notify = true});
        reconnectTimeout.reset();
        showConnectedIfReady();
        break;
    case CallPeer::State::fresh:
    case CallPeer::State::connecting:
        break;
    }
}

void Call::showConnectedIfReady() {
    if (!connection.ready()) {
        if (!connection.deadline)
            status = tr("Connecting…");
        return;
    }
    timeout.reset();
    audioCheck.reset();
    audioCheck = scope.start(monitorAudio(peer));
    if (!started) {
        started = Clock::now();
        scope.start(count());
    }
    status = QString();
}

Task<> Call::count() {
    for (auto shown = *started;; shown += 1s) {
        duration = runningTime(std::chrono::duration<double>(shown - *started).count());
        co_await sleepUntil(shown + 1s);
    }
}

void Call::fail(const QString& step, int code) {
    if (!isActive())
        return;
    log.error("Call %1 failed at %2, code %3", local.deviceID, step, code);
    end(tr("Couldn’t connect. Try again."), {.notify = true});
}

Task<> Call::monitorAudio(std::shared_ptr<CallPeer> line) {
    audioStalled = false;
    CallAudioMonitor monitor;
    while (true) {
        co_await sleepFor(3s);
        const auto bytes = co_await line->audioBytes();
        if (!isActive())
            co_return;
        const bool stalled = monitor.sample({.sent = bytes.sent, .received = bytes.received, .muted = muted});
        if (stalled == audioStalled)
            continue;
        audioStalled = stalled;
        log.info("Call %1 outgoing audio stalled: %2", local.deviceID, int(stalled));
    }
}
