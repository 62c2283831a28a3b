#pragma once

#include "CallCamera.h"
#include "CallParticipant.h"
#include "VirtualCamera.h"

/// A person in a call. They greet the other side, and answer with fixed phrases.
class PersonParticipant : public CallParticipant {
    Q_OBJECT

public:
    explicit PersonParticipant(const QJsonObject& role);

private:
    Task<> show();

    std::optional<VirtualCamera> face;
    CallCamera camera;
    int replies = 0;
    TaskScope scope;
};
