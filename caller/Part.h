#pragma once

#include "CallPeer.h"
#include "Talker.h"

#include <QJsonObject>

/// Somebody in a call, from their answer to their goodbye.
class Part : public QObject {
    Q_OBJECT

public:
    explicit Part(const QJsonObject& role);

    /// Gives its own description.
    Task<QString> answer(QString offer) { return peer.answer(std::move(offer)); }
    void leave();

Q_SIGNALS:
    /// The call is over.
    void left();

protected:
    /// With the name of the other in the place of "%1".
    void say(const QString& line) { talker.say(line.contains("%1") ? line.arg(to) : line); }

    /// Unless the connection comes back before.
    void leaveAfter(std::chrono::seconds patience);

    const QString to;
    Talker talker;
    CallPeer peer{{}};

private:
    void follow(CallPeer::State state);

    RunningTask leaving;
    TaskScope scope;
};
