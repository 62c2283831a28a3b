#include "CallParticipant.h"

#include "Clock.h"

CallParticipant::CallParticipant(const QJsonObject& role)
    : to(role["to"].toString())
    , talker(role["voice"].toString()) {
    connect(&peer, &CallPeer::stateChanged, this, &CallParticipant::follow);
    leaveAfter(30s);
}

void CallParticipant::follow(CallPeer::State state) {
    if (state == CallPeer::State::connected)
        leaving.reset();
    else if (state == CallPeer::State::disconnected)
        leaveAfter(15s);
    else if (state == CallPeer::State::failed || state == CallPeer::State::closed)
        leave();
}

void CallParticipant::leaveAfter(std::chrono::seconds timeout) {
    leaving.reset();
    leaving = scope.start([this, timeout]() -> Task<> {
        co_await sleepFor(timeout);
        leave();
    });
}

void CallParticipant::leave() {
    peer.close();
    leaving.reset();
    // Give the last messages time to be sent.
    scope.start([this]() -> Task<> {
        co_await sleepFor(500ms);
        Q_EMIT left();
    });
}

#include "moc_CallParticipant.cpp"
