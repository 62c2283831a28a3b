#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// The angle of the spinners. All of them rotate together and in steps, because without a graphics card, each
/// frame keeps all cores busy.
class SpinnerRotation : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, running)
    /// In degrees, from 0 to 720: it repeats after two rotations.
    DERIVED(int, angle)

public:
    SpinnerRotation();
    ~SpinnerRotation() override;

private:
    class Steps;
};
