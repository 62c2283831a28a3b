#pragma once

#include "CallCamera.h"
#include "Face.h"
#include "Part.h"

/// A person in a call. They greet the other side, and answer with fixed phrases.
class PersonPart : public Part {
    Q_OBJECT

public:
    explicit PersonPart(const QJsonObject& role);

private:
    Task<> show();

    std::optional<Face> face;
    CallCamera camera;
    int replies = 0;
    TaskScope scope;
};
