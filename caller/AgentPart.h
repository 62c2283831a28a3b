#pragma once

#include "Part.h"

/// An agent, who hands on to its chat what it is asked for, and tells what comes of it.
class AgentPart : public Part {
    Q_OBJECT

public:
    explicit AgentPart(const QJsonObject& role);

private:
    void greet();
    void receive(const QByteArray& text);
    void reply(int from, int to);
    void tell(QJsonObject event);

    const QString name;
    int replies = 0;
};
