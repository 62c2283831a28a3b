#include "Part.h"

#include "Clock.h"

Part::Part(const QJsonObject& role)
    : to(role["to"].toString())
    , talker(role["voice"].toString()) {
    connect(&peer, &CallPeer::stateChanged, this, &Part::follow);
    leaveAfter(30s);
}

void Part::follow(CallPeer::State state) {
    if (state == CallPeer::State::connected)
        leaving.reset();
    else if (state == CallPeer::State::disconnected)
        leaveAfter(15s);
    else if (state == CallPeer::State::failed || state == CallPeer::State::closed)
        leave();
}

void Part::leaveAfter(std::chrono::seconds patience) {
    leaving.reset();
    leaving = scope.start([this, patience]() -> Task<> {
        co_await sleepFor(patience);
        leave();
    });
}

void Part::leave() {
    peer.close();
    leaving.reset();
    // Give the last messages time to be sent.
    scope.start([this]() -> Task<> {
        co_await sleepFor(500ms);
        Q_EMIT left();
    });
}

#include "moc_Part.cpp"
