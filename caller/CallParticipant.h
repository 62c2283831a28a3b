#pragma once

#include "CallPeer.h"
#include "SpokenDialogue.h"

#include <QJsonObject>

/// Base class of the agents and people that take part in a call.
class CallParticipant : public QObject {
    Q_OBJECT

public:
    explicit CallParticipant(const QJsonObject& role);

    /// Returns the session description (SDP) that answers the offer.
    Task<QString> answer(QString offer) { return peer.answer(std::move(offer)); }
    void leave();

Q_SIGNALS:
    /// Emitted when the call has ended and the process can quit.
    void left();

protected:
    /// Replaces "%1" by the name of the other side.
    void say(const QString& line) { talker.say(line.contains("%1") ? line.arg(to) : line); }

    /// Leaves after this time, unless the connection is restored before.
    void leaveAfter(std::chrono::seconds timeout);

    const QString to;
    SpokenDialogue talker;
    CallPeer peer{{}};

private:
    void follow(CallPeer::State state);

    RunningTask leaving;
    TaskScope scope;
};
