#pragma once

#include "CallCamera.h"
#include "Face.h"
#include "Part.h"

/// A friend, who is glad to hear from somebody.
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
