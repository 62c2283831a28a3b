#pragma once

#include "CallParticipant.h"

/// An agent in a call. It passes requests on to its chat, and reads out the results.
class AgentParticipant : public CallParticipant {
    Q_OBJECT

public:
    explicit AgentParticipant(const QJsonObject& role);

private:
    void greet();
    void receive(const QByteArray& text);
    void reply(int from, int to);
    void sendEvent(QJsonObject event);

    const QString name;
    int replies = 0;
};
